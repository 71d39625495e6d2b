#pragma once
#include "common/Record.h"
#include "game/lib/Module.h"

#include <set>

namespace Lanholm {
class App;
}

namespace game {

// The account with which the game logs in on this device.
struct LoginData {
    common::Id uid;
    std::string key;   // the account's secret
    bool guest = true; // not linked to a social network

    bool isUsable() const { return uid != 0 && !key.empty(); }

    template <class R>
    static constexpr common::Member MEMBERS[] = {
        common::member<&R::uid>("uid"),
        common::member<&R::key>("key"),
        common::member<&R::guest>("guest"),
    };
};

// Stores the account in a file that only this device can decrypt.
class LoginRecord : public Module {
public:
    static constexpr const char* FILE_NAME = "login.dat";
    // Whoever forgets --server or --home once comes to a server that doesn't know them. An account that
    // begins there has a file of its own, so that the first farm is found again.
    static std::string ownFileOf(Lanholm::App& app);
    static std::string fileOf(Lanholm::App& app); // the one that counts on this server
    // The file's text after `forget`. A file that is merely gone is a lost login, which the program recovers.
    static constexpr std::string_view LOGGED_OUT = R"({"id":-1})";

    explicit LoginRecord(Game& game);

    const std::optional<LoginData>& loadLoginData() const { return account_; }
    void saveLoginData(const LoginData& account);
    void forget();    // logs out: the next start makes a new account
    void beginAnew(); // likewise, but keeps the account, which may be another server's
    // For a server that doesn't know the account: takes the next one that was ever saved here. False after
    // the last.
    bool takeAnother();

private:
    std::optional<LoginData> read(const std::string& file) const;

    std::string file_;
    std::set<std::string> tried_;
    std::optional<LoginData> account_;
};

}
