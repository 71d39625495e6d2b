#include "game/lib/ErrorHook.h"
#include "game/lib/NativeNotices.h"

namespace game {

void startLib(Game& game) {
    game.start<ErrorHook>();
    game.start<NativeNotices>();
}

}
