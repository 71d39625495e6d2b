#include "game/lib/Module.h"

#include "game/lib/CommandLauncher.h"

namespace game {

void Module::send(const BaseLanholmApiCmd& command, Done done) const {
    use<CommandLauncher>().run(command, std::move(done));
}

void Module::send(const BaseLanholmApiCmd& command, Progress progress, Done done) const {
    use<CommandLauncher>().run(command, std::move(progress), std::move(done));
}

}
