#include "game/loading/LoginRecord.h"

#include "game/lib/GameJSON.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/MessageBox.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/SecretFiles.h"

namespace game {

LoginRecord::LoginRecord(Game& game)
    : Module(game) {
    const auto text = game.app().secretFiles().read(FILE_NAME);
    const auto account = common::fromText<LoginData>(text.value_or(""));
    if (account.isUsable())
        account_ = account;
    else if (text != LOGGED_OUT)
        use<GameJSON>().setAside(FILE_NAME);
}

void LoginRecord::saveLoginData(const LoginData& account) {
    account_ = account;
    game().app().installation().setSavedUserId(account.uid);
    if (game().app().secretFiles().write(FILE_NAME, common::toText(account))) return;
    use<MessageBox>().ask(use<LocalizeManager>().getString("TXT_ACCOUNT_NOT_SAVED"),
                          [this] { saveLoginData(*account_); });
}

void LoginRecord::forget() {
    account_.reset();
    game().app().secretFiles().write(FILE_NAME, LOGGED_OUT);
}

}
