/*
 * Chooses the file that holds this device's login, reads the account from it and writes it back.
 * The constructor sets file and account together, and takeAnother replaces both at once.
 * saveLoginData writes to whichever file is current, while forget first moves to the server's own
 * file.
 */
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

namespace {

std::string fileNamed(std::string_view text) { return "login-" + common::sha256(text).substr(0, 8) + ".dat"; }

}

// A server is known by its keys: it may listen at another address tomorrow.
std::string LoginRecord::ownFileOf(Lanholm::App& app) { return fileNamed(app.aesCrypt().encrypt("")); }

std::string LoginRecord::fileOf(Lanholm::App& app) {
    const std::string own = ownFileOf(app);
    return engine::Engine::get().files().exists(own) ? own : FILE_NAME;
}

LoginRecord::LoginRecord(Game& game)
    : Module(game)
    , file_(fileOf(game.app()))
    , account_(read(file_)) {
    // After a logout the account is missing too, but the text equals LOGGED_OUT and the file stays
    // in place.
    if (!account_ && game.app().secretFiles().read(file_) != LOGGED_OUT) use<GameJSON>().setAside(file_);
}

std::optional<LoginData> LoginRecord::read(const std::string& file) const {
    const auto account = common::fromText<LoginData>(game().app().secretFiles().read(file).value_or(""));
    return account.isUsable() ? std::optional(account) : std::nullopt;
}

void LoginRecord::saveLoginData(const LoginData& account) {
    account_ = account;
    game().app().installation().setSavedUserId(account.uid);
    if (game().app().secretFiles().write(file_, common::toText(account))) return;
    use<MessageBox>().ask(use<LocalizeManager>().getString("TXT_ACCOUNT_NOT_SAVED"),
                          [this] { saveLoginData(*account_); });
}

// An account in login.dat stays untouched, because the logout goes to the server's own file.
// fileOf prefers that file at the next start, so the logout holds.
void LoginRecord::forget() {
    account_.reset();
    file_ = ownFileOf(game().app());
    game().app().secretFiles().write(file_, LOGGED_OUT);
}

// This server's own file holds an account already if the server's folder was replaced by an older copy. That
// account is kept, as the newer folder may come back.
void LoginRecord::beginAnew() {
    const auto taken = read(ownFileOf(game().app()));
    // If the copy can't be written, forget is skipped, since it would overwrite the account.
    if (!taken || game().app().secretFiles().write(fileNamed(taken->key), common::toText(*taken))) forget();
}

bool LoginRecord::takeAnother() {
    tried_.insert(file_);
    for (const std::string& file : engine::Engine::get().files().listWritten()) {
        // insert reports false for a name tried before, so each call moves on to a file not yet
        // visited.
        if (!file.starts_with("login") || !file.ends_with(".dat") || !tried_.insert(file).second) continue;
        const auto account = read(file);
        if (!account) continue;
        file_ = file;
        account_ = account;
        return true;
    }
    tried_.clear();
    return false;
}

}
