/*
 * Forwards a module's calls to the app's farm and to the run's CommandLauncher, whose types the
 * header only declares or doesn't mention.
 */
#include "game/lib/Module.h"

#include "game/lib/CommandLauncher.h"
#include "lanholm/App.h"

namespace game {

Lanholm::FarmFacade& Module::farm() const { return game_.app().farm(); }

void Module::runAsyncCmd(const BaseLanholmApiCmd& command, Done done) const {
    // A default progress still selects the launcher's overload with progress, which runCmd doesn't
    // use.
    runAsyncCmd(command, CommandProgress(), std::move(done));
}

void Module::runCmd(const BaseLanholmApiCmd& command, Done done) const {
    use<CommandLauncher>().run(command, std::move(done));
}

void Module::runAsyncCmd(const BaseLanholmApiCmd& command, CommandProgress progress, Done done) const {
    use<CommandLauncher>().run(command, std::move(progress), std::move(done));
}

}
