#include "game/features/fields/CurrentFieldListMediator.h"
#include "game/features/fields/FieldRefresher.h"
#include "game/features/fields/FieldStateInfoPopupMediator.h"
#include "game/features/fields/SlotSelectHandler.h"

namespace game {

void startFields(Game& game) {
    game.start<CurrentFieldListMediator>();
    game.start<FieldRefresher>();
    game.start<SlotSelectHandler>();
    game.start<FieldStateInfoPopupMediator>();
}

}
