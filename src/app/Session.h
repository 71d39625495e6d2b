#pragma once
#include "common/Clock.h"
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

// The game as it is played here: its server, which is usually inside, and one run after the other.
class Session {
public:
    // Throws std::invalid_argument when the keys of a server outside can't be read.
    explicit Session(const Options& options);
    ~Session();

    common::Clock& clock() { return clock_; }
    const std::filesystem::path& assets() const { return assets_; }
    Lanholm::App& app() { return app_; }
    server::Server* server() { return server_.get(); } // null when it runs by itself
    game::Game& game() { return *game_; }              // the present run

    // What the server inside says to a request, from any thread.
    Lanholm::HttpAnswer answer(const Lanholm::HttpRequest& request);

private:
    const std::filesystem::path assets_;
    common::Clock clock_;
    const std::unique_ptr<server::Server> server_;
    game::Game* game_ = nullptr;
    Lanholm::App app_;
};

}
