#pragma once

namespace engine {
class Driver;
}

namespace app {

class Session;

// Adds the game's own script commands to the driver.
void addCommands(engine::Driver& driver, Session& session);

}
