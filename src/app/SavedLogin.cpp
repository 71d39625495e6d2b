/*
 * Checks the stored login before a run uses it and, where an embedded server knows the player,
 * writes a lost one anew. The checks go from harmless to final: unreadable files, a logout, a
 * usable login, and only then a loss. Files are set aside only after the checks that throw, so a
 * refusal changes nothing.
 */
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

constexpr const char* KEY = Lanholm::SecretFiles::KEY_FILE;

// Meant for messages; falls back to the bare name if there is no writable path.
std::string pathOf(const std::string& name) {
    return engine::Engine::get().files().writablePath(name).value_or(name);
}

void recover(Lanholm::App& app, server::Server& server, const std::string& file) {
    const auto login = server.recoverLastLogin();
    // The server knows no login to recover, so the files stay untouched.
    if (!login) return;
    // Must come before the write, which would otherwise replace the old content.
    engine::Engine::get().files().setAside(file);
    if (!app.secretFiles().write(file, common::toText(game::LoginData{login->userId, login->secretKey})))
        throw std::runtime_error(pathOf(file) + " can't be written. Is the disk full?");
    server.keepSoundCopy(); // the older copy doesn't know the new secret key
    common::log("the login of player " + login->userId.text() + " was lost and has been recovered");
}

}

void ensureSavedLogin(Lanholm::App& app, server::Server* embedded) {
    const engine::Files& files = engine::Engine::get().files();
    const std::string login = game::LoginRecord::fileOf(app);
    // A file that exists but can't be read isn't lost, so this comes before anything that could
    // replace it.
    for (const std::string& name : {std::string(KEY), login})
        if (files.isUnreadable(name))
            throw std::runtime_error(pathOf(name) + " can't be read. Check its permissions and the disk.");

    const std::string saved = app.secretFiles().read(login).value_or("");
    const auto account = common::fromText<game::LoginData>(saved);
    // Having logged out is a valid state and must not be undone by a recovery.
    if (saved == game::LoginRecord::LOGGED_OUT) return;
    if (account.isUsable()) {
        // The login may be for another server, which couldn't find the player without it: it stays, and the
        // recovered one gets a file of its own.
        if (embedded && !embedded->knows({account.uid, account.key}))
            recover(app, *embedded, game::LoginRecord::ownFileOf(app));
        return;
    }

    // Either trace is enough: the login file itself or a user id that the installation remembers.
    // A fresh home has neither and goes on as a new player.
    const bool hasPlayed = files.exists(login) || !app.installation().getSavedUserId().empty();
    if (!embedded && hasPlayed)
        throw std::runtime_error("your login is lost or corrupt. Restore " + pathOf(login) + " and " + KEY +
                                 " from a backup, or begin a new farm with another --home.");
    // Comes before recover(), which writes through the same secretFiles().
    app.secretFiles().setAsideCorruptKey();
    if (embedded) recover(app, *embedded, login);
}

}
