/*
 * Builds the server commands for buying, moving and selling a field and for using candies on its
 * crop. Each names its script, a progress text and the values to send, and sets onRefusal, which
 * handles the refusals that it knows.
 */
#include "game/features/fields/PlotCommands.h"

#include "common/Refusals.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/lib/refusedFor.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"

namespace game {

namespace {

// Tells the player why, and ends the editing.
auto onRefusalWith(const char* error, const char* textKey) {
    return [=](Game& game, const Answer& answer) {
        // False means that this refusal isn't handled here, and neither the selection nor the mode
        // is touched.
        if (!refusedFor(answer, error)) return false;
        game.use<MessageBox>().tell(textKey);
        // Deselected first, so that the field's panel is told to close while the edit mode still
        // holds.
        game.use<SelectedObjectProxy>().setSelectedObject({});
        game.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
        return true;
    };
}

}

BuyFieldCmd::BuyFieldCmd(const FieldRecord& field)
    : FieldCmd("buyField.php", field, "PROGRESS_TXT8",
               {{"fieldTypeId", field.fieldTypeId}, {"x", field.x}, {"y", field.y}}) {
    onRefusal = [](Game& game, const Answer& answer) { return game.use<Prices>().showShortage(answer); };
}

UseMagicToCropCmd::UseMagicToCropCmd(const FieldRecord& field)
    : FieldCmd("useMagicToCrop.php", field,
               field.state == common::FieldState::GROW ? "PROGRESS_TXT6" : "PROGRESS_TXT7",
               {{"actorUserId", PLAYER}}) {
    onRefusal = reactToLackOfCandy;
}

MoveSlotCmd::MoveSlotCmd(const FieldRecord& field)
    : FieldCmd("moveField.php", field, "PROGRESS_TXT8", {{"x", field.x}, {"y", field.y}}) {
    appliesAtOnce = true;
    onRefusal = onRefusalWith(common::CANNOT_MOVE_FIELD, "CANNOT_SLOT_MOVE_TXT");
}

RemoveSlotCmd::RemoveSlotCmd(const FieldRecord& field)
    : FieldCmd("sellField.php", field, "PROGRESS_TXT13") {
    onRefusal = onRefusalWith(common::CANNOT_SELL_FIELD, "CANNOT_SLOT_SELL_TXT");
}

}
