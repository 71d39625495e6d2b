#pragma once
#include "common/Clock.h"
#include "lanholm/App.h"

namespace engine {
class Driver;
}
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
    Lanholm::App& app() { return app_; }
    server::Server& server() { return *server_; } // the one inside
    game::Game& game() { return *game_; }         // the present run
    // What a script can do with the game beyond touching the screen.
    void addCommands(engine::Driver& driver);

private:
    void connect();

    common::Clock clock_;
    const std::unique_ptr<server::Server> server_; // null when it runs by itself
    game::Game* game_ = nullptr;
    Lanholm::App app_;
};

}
