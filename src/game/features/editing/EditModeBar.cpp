/*
 * Runs the buttons of edit mode. The layer being edited lives in EditModeProxy and the flat view
 * in ViewModeProxy; taps change these, and refreshToggle paints the buttons from them, so the bar
 * keeps no state of its own. Storing a whole layer goes through a question first and then a
 * command to the server.
 */
#include "game/features/editing/EditModeBar.h"

#include "game/farm/FarmViews.h"
#include "game/farm/GridIndicationMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/hud/MainUI.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/Answer.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/DecoCommands.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

EditModeBar::EditModeBar(Game& game)
    : Module(game) {
    using enum UiEventKind;
    // The tile and deco buttons share one handler because only one of them is visible at a time.
    // Binding STATE_ENTER to a single button is enough, since refreshToggle sets all three.
    static constexpr Binding<EditModeBar> BINDINGS[] = {
        {"MainUI", "editMode", "tileMode_btn", STATE_ENTER, &EditModeBar::refreshToggle},
        {"MainUI", "editMode", "tileMode_btn", TOUCH_END, &EditModeBar::toggle},
        {"MainUI", "editMode", "decoMode_btn", TOUCH_END, &EditModeBar::toggle},
        {"MainUI", "editMode", "flatMode_btn", TOUCH_END, &EditModeBar::toggleFlatView},
        {"MainUI", "editMode", "AllInInvenDeco_btn", TOUCH_END, &EditModeBar::onStoreDecos},
        {"MainUI", "editMode", "AllInInvenTile_btn", TOUCH_END, &EditModeBar::onStoreTiles},
    };
    use<UiEvents>().bind(*this, BINDINGS);

    // A long press may choose another layer than the last one edited.
    observe(EditModeProxy::UPDATE, [this] { refreshToggle(); });
    // toggleFlatView relies on this notice, as it does not repaint its button itself.
    observe(ViewModeProxy::UPDATE, [this] { refreshToggle(); });

    use<MainUIMediator>().setCommand(MainUIMediator::EDIT, {[this] { beginEditing(); }});
    // The flat view survives updates of the same farm and is dropped only when another farm comes
    // up.
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool isNewFarm) {
        if (isNewFarm) use<ViewModeProxy>().setMode(ViewModeProxy::MODE_NORMAL);
    });
}

void EditModeBar::beginEditing() const {
    use<InputModeProxy>().update(InputModeProxy::EDIT_MODE);
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
}

void EditModeBar::refreshToggle() {
    const bool editsTiles = use<EditModeProxy>().isTileMode();
    // The visible button shows the layer being edited now, not the one a tap would lead to.
    use<MainUI>().setVisible("tileMode_btn", editsTiles);
    use<MainUI>().setVisible("decoMode_btn", !editsTiles);
    use<MainUI>().setVisible("flatMode_btn", !editsTiles); // tiles are seen from above anyway
    use<MainUI>().setImage("flatMode_btn", use<ViewModeProxy>().isFlatMode() ? "UI/yellow_button__50p.png"
                                                                             : "UI/board_info__50p.png");
}

void EditModeBar::toggle() {
    auto& editing = use<EditModeProxy>();
    const bool toTiles = !editing.isTileMode();
    // Let go before the layer changes, so that nothing from the layer being left stays in hand.
    use<SelectedObjectProxy>().setSelectedObject(std::nullopt);
    // The flat view button is hidden while tiles are edited, so a flat view left on could not be
    // switched off there.
    if (toTiles) use<ViewModeProxy>().setMode(ViewModeProxy::MODE_NORMAL);
    editing.setMode(toTiles ? EditModeProxy::MODE_TILE : EditModeProxy::MODE_NORMAL);
    refreshToggle();
}

void EditModeBar::toggleFlatView() {
    auto& view = use<ViewModeProxy>();
    view.setMode(view.isFlatMode() ? ViewModeProxy::MODE_NORMAL : ViewModeProxy::MODE_FLAT);
}

// The two words split the decorations between the buttons: everything but tiles here, tiles alone
// below.
void EditModeBar::onStoreDecos() { askToStore("TXT_TEMPINVEN_WARNING1", "exceptTile"); }
void EditModeBar::onStoreTiles() { askToStore("TXT_TEMPINVEN_WARNING2", "tile"); }

void EditModeBar::askToStore(const char* question, const char* decoType) const {
    use<MessageBox>().ask(use<LocalizeManager>().getString(question), [this, decoType] { store(decoType); });
}

void EditModeBar::store(const char* decoType) const {
    auto& selection = use<SelectedObjectProxy>();
    // Only a selected decoration is let go; any other kind of selected object stays selected.
    if (selection.getSelectedDeco()) selection.setSelectedObject(std::nullopt); // it may be stored, too
    const AllInInventoryDecoCmd command(use<CurrentFarmInfoProxy>()->farmId, decoType);
    runAsyncCmd(command, {.seconds = EffectTime::ETC, .busy = true}, [this](const Answer& answer) {
        // Stands before the early return, so the grid is refreshed even when the answer lists
        // nothing as stored.
        use<GridIndicationMediator>().refreshGrid();
        if (answer["updatedTempInvens"].empty()) return;
        use<MessageBox>().show(
            {use<LocalizeManager>().getString("TXT_TEMPINVEN_WARNING3"), MessageBox::Kind::LONG_NOTICE});
    });
}

}
