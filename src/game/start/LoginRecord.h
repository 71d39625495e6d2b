#pragma once
#include "common/Record.h"
#include "game/lib/Module.h"

namespace game {

// The account with which the game logs in on this device.
struct LoginData {
    common::Id uid;
    std::string key;   // the account's secret
    bool guest = true; // not linked to a social network

    static constexpr common::Member MEMBERS[] = {
        common::member<&LoginData::uid>("uid"),
        common::member<&LoginData::key>("key"),
        common::member<&LoginData::guest>("guest"),
    };
};

// Keeps the account where only this device can read it.
class LoginRecord : public Module {
public:
    using Module::Module;

    // Nothing when there is none to log in with.
    std::optional<LoginData> load() const;
    void save(const LoginData& account) const;
    // The next start makes a new guest.
    void forget() const;
};

}
