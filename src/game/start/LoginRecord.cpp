/*
 * Holds the account in memory and in a secret file. The constructor takes the stored one only if
 * it is usable.
 */
#include "game/start/LoginRecord.h"

#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/SecretFiles.h"

namespace game {

namespace {

constexpr const char* FILE_NAME = "login.dat";

}

LoginRecord::LoginRecord(Game& game)
    : Module(game) {
    const auto text = game.app().secretFiles().read(FILE_NAME);
    const auto account = common::fromText<LoginData>(text.value_or(""));
    if (account.isUsable()) account_ = account;
}

void LoginRecord::save(const LoginData& account) {
    account_ = account;
    game().app().secretFiles().write(FILE_NAME, common::toText(account));
    game().app().installation().setSavedUserId(account.uid);
}

void LoginRecord::forget() {
    account_.reset();
    // The file is overwritten with a blank record, not removed.
    game().app().secretFiles().write(FILE_NAME, common::toText(LoginData{}));
}

}
