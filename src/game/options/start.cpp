#include "game/hud/CommandMenuMediator.h"
#include "game/options/LocalPushNotificationProxy.h"
#include "game/options/LowSpecOptionWindowMediator.h"
#include "game/options/OptionWindowMediator.h"
#include "game/scene/InputModeProxy.h"

namespace game {

void startOptions(Game& game) {
    game.start<OptionWindowMediator>();
    game.start<LowSpecOptionWindowMediator>();
    game.start<LocalPushNotificationProxy>();
    auto& menu = game.use<CommandMenuMediator>();
    menu.add(CommandMenuMediator::Place::OPTION,
             {.picture = "UI/main/option_button__50p.png", .run = [&game, &menu] {
                  menu.closeMenu();
                  game.use<InputModeProxy>().update(InputModeProxy::OPTION_WINDOW);
              }});
}

}
