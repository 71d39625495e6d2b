#include "app/SavedLogin.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/loading/LoginRecord.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/SecretFiles.h"
#include "server/Server.h"

namespace app {

namespace {

constexpr const char *LOGIN = game::LoginRecord::FILE_NAME, *KEY = Lanholm::SecretFiles::KEY_FILE;

std::string pathOf(const char* name) {
    return engine::Engine::get().files().writablePath(name).value_or(name);
}

void recover(Lanholm::App& app, server::Server& server) {
    const auto login = server.recoverLastLogin();
    if (!login) return;
    engine::Engine::get().files().setAside(LOGIN);
    if (!app.secretFiles().write(LOGIN, common::toText(game::LoginData{login->userId, login->secretKey})))
        throw std::runtime_error(pathOf(LOGIN) + " can't be written. Is the disk full?");
    server.keepSoundCopy(); // the older copy doesn't know the new secret key
    common::log("the login of player " + login->userId.text() + " was lost and has been recovered");
}

}

void ensureSavedLogin(Lanholm::App& app, server::Server* embedded) {
    const engine::Files& files = engine::Engine::get().files();
    for (const char* name : {KEY, LOGIN})
        if (files.isUnreadable(name))
            throw std::runtime_error(pathOf(name) + " can't be read. Check its permissions and the disk.");

    const std::string saved = app.secretFiles().read(LOGIN).value_or("");
    if (saved == game::LoginRecord::LOGGED_OUT || common::fromText<game::LoginData>(saved).isUsable()) return;

    const bool hasPlayed = files.exists(LOGIN) || !app.installation().getSavedUserId().empty();
    if (!embedded && hasPlayed)
        throw std::runtime_error("your login is lost or corrupt. Restore " + pathOf(LOGIN) + " and " + KEY +
                                 " from a backup, or begin a new farm with another --home.");
    app.secretFiles().setAsideCorruptKey();
    if (embedded) recover(app, *embedded);
}

}
