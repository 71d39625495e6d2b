/*
 * Declares the device's switches for doing without parts of the farm; SwitchProxy loads them on
 * construction, then saves and announces each setting.
 */
#pragma once
#include "common/Record.h"
#include "game/model/screen/SwitchProxy.h"

namespace game {

struct LowSpecOptions {
    // True turns something off, so the defaults, used when no table loads, leave everything on.
    bool outerTileVisibleOff = false;
    bool sheepAIOff = false;
    bool sheepEffectOff = false, sheepStickerEffectOff = false;
    bool sheepWishBalloonOff = false;

    // R is filled in where the table is used; the fields' addresses are resolved only then.
    template <class R>
    static constexpr common::Member MEMBERS[] = {
        common::member<&R::outerTileVisibleOff>("outerTileVisibleOff"),
        common::member<&R::sheepAIOff>("sheepAIOff"),
        common::member<&R::sheepEffectOff>("sheepEffectOff"),
        common::member<&R::sheepStickerEffectOff>("sheepStickerEffectOff"),
        common::member<&R::sheepWishBalloonOff>("sheepWishBalloonOff"),
    };
};

// Options for slow devices.
class LowSpecOptionProxy : public SwitchProxy<LowSpecOptionProxy, LowSpecOptions> {
public:
    static constexpr Notice<> UPDATE{"lowSpecOptionProxyUpdated"};
    static constexpr const char* FILE_NAME = "LowSpecOption.dat";

    using SwitchProxy::SwitchProxy;
};

}
