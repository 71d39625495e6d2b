#pragma once

namespace engine {
class Driver;
}

namespace app {

class Session;

// The script command `farm`: plays on until the bare farm shows, through the terms, the tutorial and whatever
// pops up. How to get past each screen stands in assets/script/farm/, a file a feature.
void comeToFarm(engine::Driver& driver, Session& session);

}
