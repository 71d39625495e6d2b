/*
 * Answers the start of a selection with camera, focus icon and pick-up, and the end of a
 * deselection by taking them back. onSelected reads the selection, whose farm it is and the input
 * mode, then chooses between follow, lookAt and pickUp. These act on the shared farm view; nothing
 * is remembered here.
 */
#include "game/farm/FocusMediator.h"

#include "common/records/Deco.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/FocusIcon.h"

namespace game {

FocusMediator::FocusMediator(Game& game)
    : Module(game) {
    observe(SelectedObjectProxy::SELECTEDBEGIN, [this] { onSelected(); });
    observe(SelectedObjectProxy::DESELECTEDEND, [this] { onDeselected(); });
}

void FocusMediator::onSelected() {
    const auto& selection = use<SelectedObjectProxy>();
    const auto object = findOnMap(game(), *selection.getSelectedObject());
    if (!object || use<EffectStateProxy>().isRunning()) return;
    if (selection.getSelected<Lanholm::PetKey>()) return follow(object);

    const bool isMyFarm = use<CurrentFarmInfoProxy>().isMyFarm();
    const bool isField = selection.getSelected<FieldKey>();
    const common::DecoRecord* deco = selection.getSelectedDeco();
    // A decoration on another farm, or one still being built, is only shown: the return keeps it
    // from reaching the pick-up below, whatever the mode.
    if (!isField && (!isMyFarm || (deco && deco->state == common::DecoState::BUILDING)))
        return lookAt(object);

    const auto& mode = use<InputModeProxy>();
    if (mode.is({InputModeProxy::EDIT_MODE})) return pickUp(object);
    const bool isPlaced = isField ? mode.is({InputModeProxy::MAKE_SLOT}) : mode.isPlacingDeco();
    if (isPlaced) pickUp(object);
    // A field on the player's own farm is shown even when it isn't being placed. A finished
    // decoration outside the placing modes gets neither camera nor icon.
    if (isPlaced || (isField && isMyFarm)) lookAt(object);
}

void FocusMediator::onDeselected() {
    farm().setPickUpObjectDragable(false);
    farm().releasePickUpObject();
    use<FocusIcon>().removeFocusIcon();
    farm().releaseCameraFocusOn();
}

void FocusMediator::lookAt(const engine::NodePtr& object) {
    if (!object) return;
    follow(object);
    farm().releaseCameraFocusOn();
}

void FocusMediator::follow(const engine::NodePtr& object) {
    farm().setCameraFocusOnObject(object);
    use<FocusIcon>().addFocusIcon(*object);
}

void FocusMediator::pickUp(const engine::NodePtr& object) const {
    farm().pickUpObject(object);
    farm().setPickUpObjectDragable(true);
}

}
