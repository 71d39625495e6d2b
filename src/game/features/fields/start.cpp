#include "game/features/fields/CurrentFieldListMediator.h"
#include "game/features/fields/FieldRefresher.h"
#include "game/features/fields/FieldRow.h"
#include "game/features/fields/FieldStateInfoPopupMediator.h"
#include "game/features/fields/SlotSelectHandler.h"

namespace game {

void startFields(Game& game) {
    game.start<CurrentFieldListMediator>(); // fields and crops on the map
    game.start<FieldRefresher>();           // asks the server once a crop's stage is over
    game.start<FieldRow>();                 // when work on one field after the other ends
    game.start<SlotSelectHandler>(); // what a tap on a field does: sow, harvest, clear, hurry it with magic
    game.start<FieldStateInfoPopupMediator>(); // the panel of the selected field
}

}
