/*
 * Drives the banner and the exit buttons of edit mode and of the modes in which a target or a
 * place is chosen. Entering a state writes its prompt and slides the banner up. A check that finds
 * the place taken swaps the prompt for a request for a free place, and a repeating action watches
 * until the object can be put down; showPrompt ends that watch.
 */
#include "game/features/editing/ModeBanner.h"

#include "engine/Action.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/hud/MainUI.h"
#include "game/hud/checkPlace.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr const char* LAYOUT = "MainUI";
constexpr const char* EDITING = "editMode";
// State names separated by spaces, so that one binding covers them all.
constexpr const char* CHOOSING = "plantTargetSelect slotMakePositionSelect decoBuyPositionSelect "
                                 "decoMovePositionSelect InventoryDecoPositionSelect harvestTargetSelect "
                                 "cleanTargetSelect useItemSelect";
constexpr int REFUSAL = 1; // tag of the action that watches what is in hand
constexpr float BELOW_TOP = 24;

// In the other states the banner keeps the text of the layout.
constexpr struct {
    std::string_view state, key;
} PROMPTS[] = {
    {"editMode", "UF_SELECT_MOVE_POS"},
    {"plantTargetSelect", "UF_SELECT_PLATN_SLOT"},
    {"slotMakePositionSelect", "UF_SELECT_MAKE_SLOT"},
    {"decoBuyPositionSelect", "UF_SELECT_BUY_DECO_POS"},
    {"decoMovePositionSelect", "UF_SELECT_MOVE_DECO_POS"},
    {"useItemSelect", "UF_SELECT_USEITEM_SLOT"},
};

}

ModeBanner::ModeBanner(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr Binding<ModeBanner> BINDINGS[] = {
        {LAYOUT, EDITING, "TempLabel_BG", FINISH_TRANSITION, &ModeBanner::slideUp},
        {LAYOUT, EDITING, "Temp_Label", STATE_ENTER, &ModeBanner::showPrompt},
        {LAYOUT, EDITING, "flEmptyButton8", TOUCH_END, &ModeBanner::onExitEditMode},
        {LAYOUT, EDITING, "fwQVN_exitEditMode_btn", TOUCH_END, &ModeBanner::onExitEditMode},
        {LAYOUT, CHOOSING, "TempLabel_BG", FINISH_TRANSITION, &ModeBanner::slideUp},
        {LAYOUT, CHOOSING, "Temp_Label", STATE_ENTER, &ModeBanner::showPrompt},
        {LAYOUT, CHOOSING, "flEmptyButton17", TOUCH_END, &ModeBanner::onExitEditMode},
        {LAYOUT, CHOOSING, "fwQVN_exitEditMode_btn2", TOUCH_END, &ModeBanner::onExitEditMode},
    };
    use<UiEvents>().bind(*this, BINDINGS);

    observe(PLACE_CHECKED, [this](bool isFree) { isFree ? showPrompt() : refusePlace(); });
    observe(SelectedObjectProxy::SELECTED, [this] { showPrompt(); });
}

void ModeBanner::onExitEditMode() {
    auto& selection = use<SelectedObjectProxy>();
    // Let go before the mode changes, so that whoever observes the mode finds nothing in hand.
    if (selection.existSelectedObject()) selection.setSelectedObject(std::nullopt);
    farm().setPetVisible(true);
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
}

// Asks for a free place until the object in hand has come to one.
void ModeBanner::refusePlace() {
    const auto label = use<MainUI>().getComponent("Temp_Label");
    if (!label) return;
    use<MainUI>().setText("Temp_Label", use<LocalizeManager>().getString("UF_SELECT_FREE_PLACE"));
    // The action has no end of its own. It asks again and again whether the object can be put
    // down, and once it can, showPrompt stops the action by its tag.
    label->run(action::repeatAction(action::callback([this] {
                   if (farm().isPickUpObjectPlaceable()) showPrompt();
               })),
               REFUSAL);
}

void ModeBanner::showPrompt() {
    // The watch is stopped first, whatever the reason for the call; left running, it would go on
    // asking after the refusal is over.
    if (const auto label = use<MainUI>().getComponent("Temp_Label")) label->stopTagged(REFUSAL);
    for (const auto& [state, key] : PROMPTS)
        if (state == use<MainUI>().currentState())
            use<MainUI>().setText("Temp_Label", use<LocalizeManager>().getString(key));
}

// The banner appears over the farm, and then gets out of the way.
void ModeBanner::slideUp(const UiEvent& event) {
    // With a layout 640 high and the banner at y 500, the way is 640 - 500 - 24 = 116, which
    // brings it to 616, 24 below the top.
    const float way = event.layout.root()->size().height - event.component->position().y - BELOW_TOP;
    // Takes 0.4 seconds, fast at first and slowing towards the end.
    event.component->run(action::easeOut(action::moveBy({0, way}, 0.4F), 2));
}

}
