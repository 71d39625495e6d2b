#include "game/features/options/LocalPushNotificationProxy.h"
#include "game/features/options/LowSpecOptionWindowMediator.h"
#include "game/features/options/OptionWindowMediator.h"

namespace game {

void startOptions(Game& game) {
    game.start<OptionWindowMediator>();        // the options: sound, notifications, the farm's welcome text
    game.start<LowSpecOptionWindowMediator>(); // switches for slow phones
    game.start<LocalPushNotificationProxy>();  // push notifications while the game is in the background
}

}
