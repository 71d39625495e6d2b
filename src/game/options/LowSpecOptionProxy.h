/*
 * Declares switches that turn off parts of the farm, and hands them to SwitchProxy together with a
 * notice and a file name.
 */
#pragma once
#include "common/Record.h"
#include "game/options/SwitchProxy.h"

namespace game {

struct LowSpecOptions {
    // With all switches false, as they start, nothing is turned off.
    bool outerTileVisibleOff = false;
    bool sheepAIOff = false;
    bool sheepEffectOff = false, sheepStickerEffectOff = false;
    bool sheepWishBalloonOff = false;

    // This initializer is read before the struct is complete, so the fields it names have to be
    // declared above it.
    static constexpr common::Member MEMBERS[] = {
        common::member<&LowSpecOptions::outerTileVisibleOff>("outerTileVisibleOff"),
        common::member<&LowSpecOptions::sheepAIOff>("sheepAIOff"),
        common::member<&LowSpecOptions::sheepEffectOff>("sheepEffectOff"),
        common::member<&LowSpecOptions::sheepStickerEffectOff>("sheepStickerEffectOff"),
        common::member<&LowSpecOptions::sheepWishBalloonOff>("sheepWishBalloonOff"),
    };
};

// What the farm does without on a slow phone.
class LowSpecOptionProxy : public SwitchProxy<LowSpecOptionProxy, LowSpecOptions> {
public:
    static constexpr Notice<> UPDATE{"lowSpecOptionProxyUpdated"};
    static constexpr const char* FILE_NAME = "LowSpecOption.dat";

    using SwitchProxy::SwitchProxy;
};

}
