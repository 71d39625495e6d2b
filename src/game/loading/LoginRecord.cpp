#include "game/loading/LoginRecord.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/GameJSON.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/MessageBox.h"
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
    if (account.isUsable())
        account_ = account;
    else
        use<GameJSON>().setAside(FILE_NAME);
}

void LoginRecord::save(const LoginData& account) {
    account_ = account;
    game().app().installation().setSavedUserId(account.uid);
    if (game().app().secretFiles().write(FILE_NAME, common::toText(account))) return;
    use<MessageBox>().ask(use<LocalizeManager>().getString("TXT_ACCOUNT_NOT_SAVED"),
                          [this] { save(*account_); });
}

void LoginRecord::forget() {
    account_.reset();
    engine::Engine::get().files().remove(FILE_NAME);
}

}
