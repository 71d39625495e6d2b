#include "game/lib/ErrorHook.h"
#include "game/lib/NativeNotices.h"

namespace game {

void startLib(Game& game) {
    game.start<ErrorHook>();     // an exception: what the player is told, and what is reported
    game.start<NativeNotices>(); // notifications of map and device, as notices
}

}
