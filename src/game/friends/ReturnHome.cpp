/*
 * Adds the button for the way home to the command menu and carries it out. While commands are
 * still working it only tells the player to wait; otherwise it silences the effects and enters the
 * loading mode before the owner's data is requested.
 */
#include "game/friends/ReturnHome.h"

#include "game/hud/CommandMenuMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/localize/LocalizeManager.h"
#include "game/messageBox/MessageBox.h"
#include "game/scene/InputModeProxy.h"
#include "game/sound/SoundMediator.h"
#include "game/start/LoadOwnerDataCmd.h"

namespace game {

ReturnHome::ReturnHome(Game& game)
    : Module(game) {
    use<CommandMenuMediator>().add(CommandMenuMediator::Place::HOME,
                                   {.picture = "UI/friend_list/backhome__50p.png", .run = [this] { run(); }});
}

void ReturnHome::run() const {
    if (use<CommandLauncher>().workingCount() > 0)
        return use<MessageBox>().tell(use<LocalizeManager>().getString("CANNOT_GO_UNTIL_HELP_COMPLETE"));
    SoundMediator::allStopEffect();
    use<InputModeProxy>().update(InputModeProxy::RETURN_HOME_LOADING);
    use<LoadOwnerDataCmd>().run();
}

}
