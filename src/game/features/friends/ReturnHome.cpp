/*
 * Wires the command menu's home button to loading the player's own farm, and asks for a menu
 * refresh whenever a visit to another farm has completed.
 */
#include "game/features/friends/ReturnHome.h"

#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"

namespace game {

ReturnHome::ReturnHome(Game& game)
    : Module(game) {
    use<MainUIMediator>().setCommand(MainUIMediator::HOME, {[this] { run(); }});
    // A friend's farm and an NPC's have different menus.
    for (const auto* arrived : {&LoadFriendDataCmd::COMPLETE, &NpcFarmVisitCmd::COMPLETE})
        observe(*arrived, [this] { send(MainUIMediator::COMMAND_MENU_REFRESH); });
}

void ReturnHome::run() const {
    const auto refuse = [this](const char* text) { use<MessageBox>().tell(text, ""); };
    // Both refusals come before anything changes, so a refused tap leaves the sounds and the input
    // mode as they were, and a second tap can't start the load twice.
    if (use<LoadOwnerDataCmd>().running()) return refuse("COMEBACK_HOME_TXT");
    if (use<CommandLauncher>().workingCount() > 0) return refuse("CANNOT_GO_UNTIL_HELP_COMPLETE");
    SoundMediator::allStopEffect();
    use<InputModeProxy>().update(InputModeProxy::RETURN_HOME_LOADING);
    use<LoadOwnerDataCmd>().run();
}

}
