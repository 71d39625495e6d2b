/*
 * Holds the current and the previous selection and tells other modules about changes by notices.
 * Each change goes through setSelectedObject, including the clearing that a new input mode causes.
 * Between SELECTEDBEGIN and SELECTED the edit and view modes are fitted to the object.
 */
#include "game/farm/SelectedObjectProxy.h"

#include "common/records/types/Deco.h"
#include "game/farm/FarmViews.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

SelectedObjectProxy::SelectedObjectProxy(Game& game)
    : Module(game) {
    observe(InputModeProxy::UPDATE, [this] { clearOutsideItsModes(); });
}

void SelectedObjectProxy::setSelectedObject(std::optional<FarmObjectKey> object) {
    const bool replaces = selected_ && object;
    if (selected_) previous_ = selected_;
    if (!object) selected_.reset();
    // Clearing empties selected_ before these notices, but in a replacement it still holds the old
    // object: going from A to B, observers of DESELECTED find A as both current and previous.
    // Clearing an empty selection sends them too.
    if (replaces || !object) {
        send(DESELECTED);
        send(DESELECTEDEND);
    }
    if (!object) return;
    selected_ = std::move(object);
    send(SELECTEDBEGIN);
    adjustViews();
    send(SELECTED);
}

const DecoRecord* SelectedObjectProxy::getSelectedDeco() const {
    const auto* deco = getSelected<DecoKey>();
    if (!deco) return nullptr;
    // The ghost's record is the parameter of the input mode, as it isn't looked up in the farm's
    // list.
    if (deco->decoId == Lanholm::GHOST) return use<InputModeProxy>().param<DecoRecord>();
    return use<CurrentDecoListProxy>().find(deco->decoId);
}

void SelectedObjectProxy::clearOutsideItsModes() {
    const auto& mode = use<InputModeProxy>();
    if (mode.isLoadingFarm() || (use<CurrentFarmInfoProxy>().isMyFarm() && !mode.isChoosingPlace()))
        setSelectedObject({});
}

// Selecting an object switches the edit mode to its layer.
void SelectedObjectProxy::adjustViews() const {
    auto& editing = use<EditModeProxy>();
    if (getSelected<FieldKey>()) return editing.setMode(EditModeProxy::MODE_NORMAL);
    const DecoRecord* deco = getSelectedDeco();
    if (!deco) return;
    const common::DecoType* type = use<EnvironmentData>().typeOf(*deco);
    const bool isTile = type && type->type == common::ItemCategory::TILE;
    editing.setMode(isTile ? EditModeProxy::MODE_TILE : EditModeProxy::MODE_NORMAL);
    if (isTile) use<ViewModeProxy>().setMode(ViewModeProxy::MODE_NORMAL);
}

}
