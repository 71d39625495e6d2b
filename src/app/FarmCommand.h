#pragma once
#include <string>
#include <vector>

namespace engine {
class Driver;
}

namespace app {

class Session;

// How to get past one screen: "when NAME" in a file of assets/script/farm/, and the commands below it.
struct FarmStep {
    std::string screen;
    std::vector<std::string> commands = {};
};

// The script command `farm`: plays on until the bare farm shows, through the terms, the tutorial and whatever
// pops up. How to get past each screen stands in assets/script/farm/, a file a feature; the caller's own
// steps come first.
void comeToFarm(engine::Driver& driver, Session& session, std::vector<FarmStep> steps = {});

// `farm until NAME`: the same, but only until that screen shows.
void comeToScreen(engine::Driver& driver, Session& session, const std::string& name);

}
