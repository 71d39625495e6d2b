#pragma once
#include "common/Clock.h"
#include "lanholm/App.h"

namespace engine {
class Driver;
}
namespace server {
class Server;
}

namespace app {

struct Options;

// The game as it is played here, with its server inside.
class Session {
public:
    explicit Session(const Options& options);
    ~Session();

    common::Clock& clock() { return clock_; }
    // What a script can do with the game beyond touching the screen.
    void addCommands(engine::Driver& driver);

private:
    void connect();

    common::Clock clock_;
    const std::unique_ptr<server::Server> server_;
    Lanholm::App app_;
};

}
