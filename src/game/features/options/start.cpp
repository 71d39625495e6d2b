#include "game/features/options/LocalPushNotificationProxy.h"
#include "game/features/options/LowSpecOptionWindowMediator.h"
#include "game/features/options/OptionWindowMediator.h"

namespace game {

void startOptions(Game& game) {
    game.start<OptionWindowMediator>();
    game.start<LowSpecOptionWindowMediator>();
    game.start<LocalPushNotificationProxy>();
}

}
