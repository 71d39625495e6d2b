/*
 * Decides when the tile grid and the grid of the picked-up object are visible, and switches the
 * two together. Input mode, view mode, edit mode and selection each have a handler that works out
 * the visibility from the current state of those proxies. No state is kept here, so a handler that
 * returns early leaves the grid as it was last set.
 */
#include "game/farm/GridIndicationMediator.h"

#include "common/records/Deco.h"
#include "game/farm/FarmViews.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

using Mode = InputModeProxy;

GridIndicationMediator::GridIndicationMediator(Game& game)
    : Module(game) {
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(ViewModeProxy::UPDATE, [this] { onViewModeUpdate(); });
    observe(EditModeProxy::UPDATE, [this] { onEditModeUpdate(); });
    observe(SelectedObjectProxy::SELECTED, [this] { onSelected(); });
    observe(SelectedObjectProxy::DESELECTED, [this] { onDeselected(); });
}

bool GridIndicationMediator::isFlat() const { return use<ViewModeProxy>().isFlatMode(); }
bool GridIndicationMediator::isMyFarm() const { return use<CurrentFarmInfoProxy>().isMyFarm(); }

void GridIndicationMediator::setDragableGridVisible(bool on) const {
    farm().setTileGridVisible(on);
    farm().setPickUpObjectGridVisible(on);
}

void GridIndicationMediator::refreshGrid() const {
    // A hidden grid must stay hidden, since the off and on below would otherwise reveal it.
    if (!farm().getTileGridVisible()) return;
    setDragableGridVisible(false);
    setDragableGridVisible(true);
}

void GridIndicationMediator::onInputModeUpdate() const {
    const auto& mode = use<InputModeProxy>();
    const bool isSelected = use<SelectedObjectProxy>().existSelectedObject();
    if (mode.isPlacing()) return setDragableGridVisible(true);
    if (mode.is({Mode::PLANTING_FROM_SHOP})) return setDragableGridVisible(false);
    // On another farm a selection in the default mode has no say over the grid, so it stays as it
    // is.
    if (mode.is({Mode::DEFAULT}) && !isFlat() && isSelected && !isMyFarm()) return;
    setDragableGridVisible(isFlat() || (isSelected && mode.is({Mode::DEFAULT, Mode::EDIT_MODE})));
}

void GridIndicationMediator::onViewModeUpdate() const {
    // Leaving the flat view in a mode other than DEFAULT changes nothing, so a grid shown for
    // placing stays.
    if (isFlat() || use<InputModeProxy>().is({Mode::DEFAULT})) setDragableGridVisible(isFlat());
}

void GridIndicationMediator::onEditModeUpdate() const {
    if (use<InputModeProxy>().isArranging())
        setDragableGridVisible(use<SelectedObjectProxy>().existSelectedObject() && isMyFarm());
}

// What can be moved right now gets the grid.
void GridIndicationMediator::onSelected() const {
    const auto& selection = use<SelectedObjectProxy>();
    if (selection.getSelected<Lanholm::PetKey>()) {
        setDragableGridVisible(isFlat());
    } else if (isMyFarm()) {
        const common::DecoRecord* deco = selection.getSelectedDeco();
        // A field needs one of two modes to be movable. A decoration is movable unless its record
        // says BUILDING; the ghost, and one without a record, count as movable.
        const bool isMovable =
            selection.getSelected<FieldKey>()
                ? use<InputModeProxy>().is({Mode::EDIT_MODE, Mode::MAKE_SLOT})
                : !deco || deco->decoId == Lanholm::GHOST || deco->state != common::DecoState::BUILDING;
        setDragableGridVisible(isMovable || isFlat());
    }
    refreshGrid();
}

void GridIndicationMediator::onDeselected() const {
    setDragableGridVisible(isFlat() && isMyFarm());
    refreshGrid();
}

}
