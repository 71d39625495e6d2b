/*
 * Keeps the player's switches as a plain record of flags that is loaded and saved as one table,
 * and tells observers when one of them has been toggled. Readers get at the flags through the
 * proxy's arrow operator.
 */
#pragma once
#include "common/Record.h"
#include "game/options/SwitchProxy.h"

namespace game {

struct Options {
    bool bgmEnable = true, effectSoundEnable = true;
    bool woolNotificationEnable = false, hungryNotificationEnable = false, babyNotificationEnable = false;
    bool cropNotificationEnable = false, craftNotificationEnable = false;
    bool wolfNotificationEnable = true; // pushes that the server sends
    bool aiModeEnable = false;          // the game plays by itself; no screen switches it

    // Each flag is tied here to the name it is stored under. A new switch needs its own entry
    // besides the field above.
    static constexpr common::Member MEMBERS[] = {
        common::member<&Options::bgmEnable>("bgmEnable"),
        common::member<&Options::effectSoundEnable>("effectSoundEnable"),
        common::member<&Options::woolNotificationEnable>("woolNotificationEnable"),
        common::member<&Options::hungryNotificationEnable>("hungryNotificationEnable"),
        common::member<&Options::babyNotificationEnable>("babyNotificationEnable"),
        common::member<&Options::cropNotificationEnable>("cropNotificationEnable"),
        common::member<&Options::craftNotificationEnable>("craftNotificationEnable"),
        common::member<&Options::wolfNotificationEnable>("wolfNotificationEnable"),
        common::member<&Options::aiModeEnable>("aiModeEnable"),
    };
};

// What the player has switched on and off: use<OptionProxy>()->bgmEnable.
class OptionProxy : public SwitchProxy<OptionProxy, Options> {
public:
    // Carries no payload, so an observer reads the flags anew.
    static constexpr Notice<> UPDATE{"optionProxyUpdated"};
    static constexpr const char* FILE_NAME = "userPreference.dat";

    using SwitchProxy::SwitchProxy;
};

}
