/*
 * Declares the player's sound, notification and automatic play options with their defaults;
 * SwitchProxy loads them on construction, and each setting is written to the file before UPDATE is
 * sent.
 */
#pragma once
#include "common/Record.h"
#include "game/model/screen/SwitchProxy.h"

namespace game {

struct Options {
    // These values apply when no saved table loads: sound starts switched on.
    bool bgmEnable = true, effectSoundEnable = true;
    // Unlike wolfNotificationEnable, these stay off until they are set.
    bool woolNotificationEnable = false, hungryNotificationEnable = false, babyNotificationEnable = false;
    bool cropNotificationEnable = false, craftNotificationEnable = false;
    bool wolfNotificationEnable = true; // for push notifications by a server; ours sends none
    bool aiModeEnable = false;          // the game plays by itself; no screen switches it

    // Pairs each option with a name. A new field isn't picked up by itself and needs its own
    // entry.
    template <class R>
    static constexpr common::Member MEMBERS[] = {
        common::member<&R::bgmEnable>("bgmEnable"),
        common::member<&R::effectSoundEnable>("effectSoundEnable"),
        common::member<&R::woolNotificationEnable>("woolNotificationEnable"),
        common::member<&R::hungryNotificationEnable>("hungryNotificationEnable"),
        common::member<&R::babyNotificationEnable>("babyNotificationEnable"),
        common::member<&R::cropNotificationEnable>("cropNotificationEnable"),
        common::member<&R::craftNotificationEnable>("craftNotificationEnable"),
        common::member<&R::wolfNotificationEnable>("wolfNotificationEnable"),
        common::member<&R::aiModeEnable>("aiModeEnable"),
    };
};

// The player's options: use<OptionProxy>()->bgmEnable.
class OptionProxy : public SwitchProxy<OptionProxy, Options> {
public:
    static constexpr Notice<> UPDATE{"optionProxyUpdated"};
    // SwitchProxy loads and saves under this name, so a changed name leaves earlier choices
    // unread.
    static constexpr const char* FILE_NAME = "userPreference.dat";

    using SwitchProxy::SwitchProxy;
};

}
