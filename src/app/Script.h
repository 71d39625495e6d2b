#pragma once

namespace engine {
class Driver;
}

namespace app {

class Session;

// What a script can do with the game beyond touching the screen.
void addCommands(engine::Driver& driver, Session& session);

}
