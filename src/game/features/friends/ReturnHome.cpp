#include "game/features/friends/ReturnHome.h"

#include "game/hud/CommandMenuMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"

namespace game {

ReturnHome::ReturnHome(Game& game)
    : Module(game) {
    use<CommandMenuMediator>().add(CommandMenuMediator::Place::HOME,
                                   {.picture = "UI/friend_list/backhome__50p.png", .run = [this] { run(); }});
}

void ReturnHome::run() const {
    if (use<CommandLauncher>().workingCount() > 0)
        return use<MessageBox>().showMessage(
            use<LocalizeManager>().getString("CANNOT_GO_UNTIL_HELP_COMPLETE"));
    SoundMediator::allStopEffect();
    use<InputModeProxy>().update(InputModeProxy::RETURN_HOME_LOADING);
    use<LoadOwnerDataCmd>().run();
}

}
