#include "game/start/LoginRecord.h"

#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/SecretFiles.h"

namespace game {

namespace {

constexpr const char* FILE_NAME = "login.dat";

}

std::optional<LoginData> LoginRecord::load() const {
    const auto text = game().app().secretFiles().read(FILE_NAME);
    auto account = common::fromText<LoginData>(text.value_or(""));
    if (account.uid == 0 || account.key.empty()) return std::nullopt;
    return account;
}

void LoginRecord::save(const LoginData& account) const {
    game().app().secretFiles().write(FILE_NAME, common::toText(account));
    game().app().installation().setSavedUserId(account.uid);
}

void LoginRecord::forget() const { save({}); }

}
