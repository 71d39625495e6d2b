/*
 * Asks the server for a field whose stage has run out, and plays a short bounce when a growing one
 * has been answered. STAGE_OVER passes the backoff, which counts per field and state, then
 * holdInEditMode, then the request. Outside the edit mode the hold is skipped and the request goes
 * out at once. In the edit mode only the selected field gets through, and it is deselected for a
 * second first.
 */
#include "game/features/fields/FieldRefresher.h"

#include "engine/Action.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"

namespace game {

using common::FieldState;

FieldRefresher::FieldRefresher(Game& game)
    : Module(game) {
    observe(CurrentFieldListProxy::GROW_STEP, [this](const Id& fieldId) { holdInEditMode(fieldId); });
    observe(CurrentFieldListProxy::STAGE_OVER, [this](const Id& fieldId) { onStageOver(fieldId); });
    observe(CurrentFieldListProxy::UPDATE_LIST, [this](const std::vector<Id>& changed) {
        for (const Id& id : changed) {
            const FieldRecord* field = use<CurrentFieldListProxy>().find(id);
            // A field that is now BEARED loses its waits for GROW and INTERRUPTED but keeps the
            // one for BEARED, so a stage that goes on isn't asked for sooner because the list was
            // updated.
            for (const auto state : {FieldState::GROW, FieldState::BEARED, FieldState::INTERRUPTED})
                if (field && field->state != state) backoff_.reset({id, state});
        }
    });
}

void FieldRefresher::onStageOver(const Id& fieldId) {
    const FieldRecord* field = use<CurrentFieldListProxy>().find(fieldId);
    if (!field || (isEditing() && !canBePutDown(fieldId))) return;
    if (backoff_.shouldTry({fieldId, field->state}, use<GameTimer>().now()))
        holdInEditMode(fieldId, [this, fieldId] { refresh(fieldId); });
}

void FieldRefresher::refresh(const Id& fieldId) const {
    const FieldRecord* field = use<CurrentFieldListProxy>().find(fieldId);
    if (!field) return;
    // Whether it was growing is noted as the request goes out, since the record may have another
    // state by the time of the answer.
    const auto done = [this, fieldId, ripens = field->state == FieldState::GROW](const Answer& answer) {
        using namespace action;
        if (const auto slot = farm().getSlot(fieldId); slot && ripens)
            slot->run(sequence({scaleTo(0.8f, 0.5f, 0.1f), easeElasticOut(scaleTo(1, 1, 0.3f), 0.3f)}));
        if (answer.ok()) holdInEditMode(fieldId);
        farm().setPlantEffectAnimationType(fieldId, Lanholm::PLANT_SLOT_EFFECT_ANIMATION_NONE);
    };
    runAsyncCmd(UpdateSlotCmd(*field),
                {.lock = lockKey(*field), .node = farm().getSlot(fieldId), .seconds = EffectTime::ETC}, done);
}

// A field that is being moved is put down for a second, which settles its place before it is drawn anew.
void FieldRefresher::holdInEditMode(const Id& fieldId, std::function<void()> then) const {
    if (!isEditing()) return then ? then() : void();
    if (!canBePutDown(fieldId)) return;
    use<SelectedObjectProxy>().setSelectedObject({});
    game().after(1, [this, fieldId, then = std::move(then)] {
        // Within that second the player may have left the edit mode or picked something else, or
        // the field may be gone. It isn't selected again then, but the next step still runs.
        if (isEditing() && !use<SelectedObjectProxy>().existSelectedObject() &&
            use<CurrentFieldListProxy>().find(fieldId))
            use<SelectedObjectProxy>().setSelectedObject(FieldKey{fieldId});
        if (then) then();
    });
}

// Not while the player is asked whether to sell it.
bool FieldRefresher::canBePutDown(const Id& fieldId) const {
    return use<SelectedObjectProxy>().isSelected(FieldKey{fieldId}) && !use<MessageBox>().isVisible();
}

bool FieldRefresher::isEditing() const { return use<InputModeProxy>().is({InputModeProxy::EDIT_MODE}); }

}
