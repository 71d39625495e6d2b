#pragma once

namespace engine {
class Driver;
}

namespace Lanholm {

class App;

// Teaches a driver what happens around a player: "network off", "network on", "background", "foreground" and
// "restart updater".
void addCommands(engine::Driver& driver, App& app);

}
