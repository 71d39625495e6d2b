/*
 * Starts the mediators of the two option windows, then the proxy for local push notifications.
 */
#include "game/options/LocalPushNotificationProxy.h"
#include "game/options/LowSpecOptionWindowMediator.h"
#include "game/options/OptionWindowMediator.h"

namespace game {

void startOptions(Game& game) {
    game.start<OptionWindowMediator>();
    game.start<LowSpecOptionWindowMediator>();
    game.start<LocalPushNotificationProxy>();
}

}
