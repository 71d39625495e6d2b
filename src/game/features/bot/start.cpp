#include "game/features/bot/Bot.h"

namespace game {

void startBot(Game& game) {
    game.start<Bot>(); // plays by itself, for long tests
}

}
