#pragma once
#include "common/Clock.h"
#include "common/Disk.h"
#include "common/Token.h"
#include "lanholm/App.h"
#include "lanholm/network/Http.h"

namespace game {
class Game;
}
namespace server {
class Server;
}

namespace app {

struct Options;

// A play session: the server (usually embedded) and the successive runs of the game.
class Session {
public:
    // Throws std::invalid_argument when the keys of a standalone server can't be read, and
    // std::runtime_error when the home is in use or the player's files in it are damaged.
    explicit Session(const Options& options);
    ~Session();

    common::Clock& clock() { return clock_; }
    const std::filesystem::path& assets() const { return assets_; }
    Lanholm::App& app() { return app_; }
    server::Server* server() { return server_.get(); } // null with a standalone server
    game::Game& game() { return *game_; }              // the current run

    // The embedded server's response to a request. Thread-safe.
    Lanholm::HttpAnswer answer(const Lanholm::HttpRequest& request);

private:
    common::Token makeRun(std::string entry);

    const common::FolderLock homeLock_;
    const std::filesystem::path assets_;
    const std::string playerName_;
    common::Clock clock_;
    const std::unique_ptr<server::Server> server_;
    game::Game* game_ = nullptr;
    Lanholm::App app_;
};

}
