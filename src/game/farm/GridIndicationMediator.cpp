#include "game/farm/GridIndicationMediator.h"

#include "common/records/Deco.h"
#include "game/farm/FarmViews.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"

namespace game {

GridIndicationMediator::GridIndicationMediator(Game& game)
    : Module(game) {
    for (const auto* notice : {&InputModeProxy::UPDATE, &ViewModeProxy::UPDATE, &EditModeProxy::UPDATE,
                               &SelectedObjectProxy::SELECTED, &SelectedObjectProxy::DESELECTED})
        observe(*notice, [this] { refreshGrid(); });
}

void GridIndicationMediator::refreshGrid() {
    const bool isNeeded = isGridNeeded();
    farm().setTileGridVisible(isNeeded);
    farm().setPickUpObjectGridVisible(isNeeded);
}

bool GridIndicationMediator::isGridNeeded() const {
    using Mode = InputModeProxy;
    const auto& mode = use<InputModeProxy>();
    if (mode.isPlacing()) return true;
    if (mode.is({Mode::PLANTING_FROM_SHOP}) || !use<CurrentFarmInfoProxy>().isMyFarm()) return false;
    if (use<ViewModeProxy>().isFlatMode()) return true;
    const auto& selection = use<SelectedObjectProxy>();
    if (selection.getSelected<FieldKey>()) return mode.is({Mode::EDIT_MODE});
    const common::DecoRecord* deco = selection.getSelectedDeco();
    return deco && deco->state == common::DecoState::COMPLETE;
}

}
