#include "game/loading/LoginRecord.h"

#include "common/Digest.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/GameJSON.h"
#include "game/lib/LocalizeManager.h"
#include "game/ui/MessageBox.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"
#include "lanholm/Installation.h"
#include "lanholm/SecretFiles.h"

namespace game {

// A server is known by its keys: it may listen at another address tomorrow.
std::string LoginRecord::ownFileOf(Lanholm::App& app) {
    return "login-" + common::sha256(app.aesCrypt().encrypt("")).substr(0, 8) + ".dat";
}

std::string LoginRecord::fileOf(Lanholm::App& app) {
    const std::string own = ownFileOf(app);
    return engine::Engine::get().files().exists(own) ? own : FILE_NAME;
}

LoginRecord::LoginRecord(Game& game)
    : Module(game) {
    const std::string file = fileOf(game.app());
    const auto text = game.app().secretFiles().read(file);
    const auto account = common::fromText<LoginData>(text.value_or(""));
    if (account.isUsable())
        account_ = account;
    else if (text != LOGGED_OUT)
        use<GameJSON>().setAside(file);
}

void LoginRecord::saveLoginData(const LoginData& account) {
    account_ = account;
    game().app().installation().setSavedUserId(account.uid);
    if (game().app().secretFiles().write(fileOf(game().app()), common::toText(account))) return;
    use<MessageBox>().ask(use<LocalizeManager>().getString("TXT_ACCOUNT_NOT_SAVED"),
                          [this] { saveLoginData(*account_); });
}

void LoginRecord::forget() {
    account_.reset();
    game().app().secretFiles().write(fileOf(game().app()), LOGGED_OUT);
}

void LoginRecord::beginAnew() {
    account_.reset();
    game().app().secretFiles().write(ownFileOf(game().app()), LOGGED_OUT);
}

}
