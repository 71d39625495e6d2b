/*
 * Shows the bar for the selected decoration and passes its buttons on to the classes that arrange,
 * build and place. The selection drives it: selecting opens the bar in a state chosen from the
 * record and the input mode, and deselecting closes it, so the handlers clear the selection
 * instead of closing the window themselves. Between the two, the bar remembers the decoration's id
 * and the direction shown on the map. The record is looked up anew by that id, and may have gone.
 * A changed direction stays local until it is settled, moved or placed.
 */
#include "game/features/decorations/DecoStateInfoPopupMediator.h"

#include "common/records/types/Deco.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/FarmViews.h"
#include "game/farm/FocusMediator.h"
#include "game/farm/GridIndicationMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/decorations/DecoActions.h"
#include "game/features/decorations/DecoListMediator.h"
#include "game/features/decorations/DecoPlacement.h"
#include "game/features/decorations/WolfGridArea.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::DecoState;
using Lanholm::GHOST;
using Mode = InputModeProxy;

static constexpr const char* LAYOUT = "DecoStateInfoPopupUI";

DecoStateInfoPopupMediator::DecoStateInfoPopupMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .fillsScreen = true}) {
    using enum UiEventKind;
    using Self = DecoStateInfoPopupMediator;
    constexpr const char *OWNER = POPUP_STATE_OwnerDecoInfo, *BUILDING = POPUP_STATE_BuildingDecoInfo,
                         *BUYING = POPUP_STATE_OwnerBuyDecoInfo, *UNPACKING = POPUP_STATE_OwnerInvenDecoInfo,
                         *FRIEND = POPUP_STATE_FriendDecoInfo;
    // A binding can name several states, separated by a space. These names must match the
    // POPUP_STATE constants.
    constexpr const char *OWN = "ownerDecoInfo ownerBuildingDecoInfo",
                         *PLACING = "ownerBuyDecoInfo ownerInvenDecoInfo";
    // The same button does different things in different states: okButton confirms a move, opens a
    // building, buys or unpacks. A new state needs its own rows here.
    static constexpr Binding<Self> BINDINGS[] = {
        {LAYOUT, OWN, "prevButton", TOUCH_END, &Self::onTouchPrevDecoBtn},
        {LAYOUT, OWN, "flEmptyButton8", TOUCH_END, &Self::onTouchPrevDecoBtn},
        {LAYOUT, OWN, "nextButton", TOUCH_END, &Self::onTouchNextDecoListBtn},
        {LAYOUT, OWN, "flEmptyButton7", TOUCH_END, &Self::onTouchNextDecoListBtn},
        {LAYOUT, OWN, "sellButton", TOUCH_END, &Self::onSellDeco},
        {LAYOUT, OWN, "invenButton", TOUCH_END, &Self::onInvenDecoMenu},
        {LAYOUT, OWN, "rotateButton", TOUCH_END, &Self::onRotateDecoMenu},
        {LAYOUT, OWNER, "okButton", TOUCH_END, &Self::onDecoMoveConfirm},
        {LAYOUT, BUILDING, "okButton", TOUCH_END, &Self::buildComplete},
        {LAYOUT, BUILDING, "cashButton", TOUCH_END, &Self::onTouchDecoUseMagicBtn},
        {LAYOUT, BUILDING, "touchedLayerForBackground", TOUCH_END, &Self::onTouchedBackGround},
        {LAYOUT, PLACING, "rotateButton", TOUCH_END, &Self::onRotateDecoMenu},
        {LAYOUT, BUYING, "okButton", TOUCH_END, &Self::onDecoBuyConfirm},
        {LAYOUT, BUYING, "sellButton", TOUCH_END, &Self::onDecoBuyCancel},
        {LAYOUT, UNPACKING, "okButton", TOUCH_END, &Self::onInvenDecoConfirm},
        {LAYOUT, UNPACKING, "sellButton", TOUCH_END, &Self::onSellInvenDeco},
        {LAYOUT, FRIEND, "touchedLayerForBackground", TOUCH_END, &Self::onTouchedBackGround},
        {LAYOUT, FRIEND, "prevButton", TOUCH_END, &Self::onTouchPrevDecoBtn},
        {LAYOUT, FRIEND, "flEmptyButton9", TOUCH_END, &Self::onTouchPrevDecoBtn},
        {LAYOUT, FRIEND, "nextButton", TOUCH_END, &Self::onTouchNextDecoListBtn},
        {LAYOUT, FRIEND, "flEmptyButton10", TOUCH_END, &Self::onTouchNextDecoListBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);

    observe(SelectedObjectProxy::SELECTED, [this] { onSelectObject(); });
    observe(SelectedObjectProxy::DESELECTED, [this] { hide(); });
    // The map goes back to the direction in the record, but only if the bar still shows this
    // decoration.
    observe(DecoActions::PUT_BACK, [this](const Id& decoId) {
        const DecoRecord* deco = shownDeco();
        if (deco && deco->decoId == decoId) turnTo(deco->direction);
    });
    observe(FarmTaps::PLACE, [this](const Lanholm::TilePosition& tile) {
        if (use<Mode>().isPlacingDeco()) use<DecoPlacement>().bringTo(tile, direction_);
    });
}

// --- Opening and closing

const char* DecoStateInfoPopupMediator::stateFor(const DecoRecord& deco) const {
    // The order matters. Buying comes first, so the owner of the ghost's record isn't looked at. A
    // building site comes before the edit mode and so keeps its own bar there. Null means no bar,
    // as for the player's finished decoration in the default mode.
    const auto& mode = use<Mode>();
    if (mode.is({Mode::DECO_BUY_POSITION_SELECT})) return POPUP_STATE_OwnerBuyDecoInfo;
    if (deco.userId != use<OwnerInfoProxy>()->userId) return POPUP_STATE_FriendDecoInfo;
    if (mode.is({Mode::DECO_MOVE_POSITION_SELECT})) return POPUP_STATE_OwnerInvenDecoInfo;
    if (deco.state == DecoState::BUILDING) return POPUP_STATE_BuildingDecoInfo;
    return mode.is({Mode::EDIT_MODE}) ? POPUP_STATE_OwnerDecoInfo : nullptr;
}

void DecoStateInfoPopupMediator::onSelectObject() {
    const DecoRecord* deco = use<SelectedObjectProxy>().getSelectedDeco();
    // A selection that arrives while the bar is open is ignored.
    if (!deco || isOpen()) return;
    state_ = stateFor(*deco);
    if (!state_) return;
    // Id and direction must be set before open(), because onOpen() looks up the record through the
    // id.
    decoId_ = deco->decoId;
    direction_ = deco->direction;
    open();
}

void DecoStateInfoPopupMediator::onOpen() {
    enter(state_);
    if (layout().currentState() != POPUP_STATE_FriendDecoInfo)
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    updateDecoUI();
}

void DecoStateInfoPopupMediator::enter(const char* state) const {
    layout().setState(state);
    if (const auto background = layout().getComponent("touchedLayerForBackground"))
        background->setHandleMoveEvent(false);
    // With a single decoration there is no neighbour to turn to.
    for (const char* id : {"prevButton", "nextButton", "flEmptyButton7", "flEmptyButton8", "flEmptyButton9",
                           "flEmptyButton10"})
        layout().setVisible(id, use<CurrentDecoListProxy>().getListN() > 1);

    // The caller must make sure that the decoration exists, as this isn't tested here.
    const DecoRecord& deco = *shownDeco();
    const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
    if (!type) return;
    // The level is shown only for the player's own decoration that already stands on the farm: a
    // minimum level of 5 and the name Barn give "lv.5 Barn".
    const bool isOwn = deco.decoId != GHOST && deco.userId == use<OwnerInfoProxy>()->userId;
    const auto level = isOwn && type->lockBy ? type->lockBy->minLevel : std::nullopt;
    layout().setText("decoNameLabel", level ? "lv." + std::to_string(*level) + " " + type->name : type->name);
}

void DecoStateInfoPopupMediator::hide() {
    if (!isOpen()) return;
    use<BuyPriceListUIHandler>().BuyPriceClose();
    // Settling needs the record, so it comes before the id is reset. A ghost is left out, since
    // DecoPlacement handles it. After letGo() the id is already empty, and nothing is settled.
    const DecoRecord* deco = shownDeco();
    if (deco && deco->decoId != GHOST && use<CurrentFarmInfoProxy>().isMyFarm())
        use<DecoActions>().settle(*deco, direction_);
    decoId_.reset();
    farm().removeDeco(GHOST);
    close();
    use<ViewModeProxy>().redrawFlatView();
}

const DecoRecord* DecoStateInfoPopupMediator::shownDeco() const {
    if (!decoId_) return nullptr;
    // A ghost isn't in the farm's list; its record is the parameter of the input mode, and leaving
    // that mode makes this null.
    return *decoId_ == GHOST ? use<Mode>().param<DecoRecord>() : use<CurrentDecoListProxy>().find(*decoId_);
}

// --- Construction

void DecoStateInfoPopupMediator::updateDecoUI() const {
    const DecoRecord* deco = shownDeco();
    if (!deco || layout().currentState() != POPUP_STATE_BuildingDecoInfo) return;
    // Once the record is no longer under construction, the open bar changes over to the owner's
    // buttons, and the decoration can be dragged at once. This happens on a refresh, without a new
    // selection.
    if (deco->state == DecoState::BUILDING) return showConstruction(*deco);
    enter(POPUP_STATE_OwnerDecoInfo);
    if (use<Mode>().is({Mode::DEFAULT})) use<Mode>().update(Mode::EDIT_MODE);
    pickUp();
    use<GridIndicationMediator>().refreshGrid();
}

void DecoStateInfoPopupMediator::showConstruction(const DecoRecord& deco) const {
    // If there is no remaining time to show, the construction counts as over.
    const std::string left =
        use<TimeTexts>().getRemainTimeTextForDecoInfoPop(deco).value_or(TimeTexts::COMPLETE);
    const bool isOver = left == TimeTexts::COMPLETE;
    layout().setVisible("okButton", isOver);
    layout().setVisible("cashButton", !isOver);
    layout().setText("progressBar_label",
                     isOver ? left : use<LocalizeManager>().getString("PET_STATUS_REMAIN_TIME", left));
    layout().setText("cashBtn_label", "X " + std::to_string(use<DecoActions>().getSkipCost(deco)));
    const auto passed = static_cast<float>(deco.passStateUpdatedAt);
    const auto rest = static_cast<float>(use<CurrentDecoListProxy>().getRemainTime(deco));
    // With 30 passed and 90 left the bar stands at 30 / 120, a quarter. With nothing left it is
    // set to full without dividing, which also avoids 0 / 0. The casts keep the division from
    // being cut to whole numbers.
    layout().at<Lanholm::PimObject>("progressBar_ani").gotoRatio(rest > 0 ? passed / (passed + rest) : 1);
}

void DecoStateInfoPopupMediator::onTouchDecoUseMagicBtn() {
    if (const DecoRecord* deco = shownDeco()) use<DecoActions>().askToFinish(*deco, direction_);
}

void DecoStateInfoPopupMediator::buildComplete() {
    const DecoRecord* site = shownDeco();
    if (!site) return;
    // A building site may have been dragged or turned, so that is settled first and the building
    // is opened in the callback. The callback keeps the id and not the pointer, because the record
    // may have been replaced or removed by then.
    use<DecoActions>().settle(*site, direction_, [this, id = site->decoId] {
        if (const DecoRecord* built = use<CurrentDecoListProxy>().find(id))
            use<DecoListMediator>().decoBuildCompeleteCallback(*built);
    });
    use<SelectedObjectProxy>().setSelectedObject({});
}

// --- Arranging

// The player's finished decorations are looked at in the edit mode, all others in the default mode.
void DecoStateInfoPopupMediator::turnPage(int direction) const {
    const DecoRecord* shown = shownDeco();
    const DecoRecord* next = shown ? use<CurrentDecoListProxy>().getNeighbour(*shown, direction) : nullptr;
    if (!next) return;
    const bool isOwn = shown->userId == use<OwnerInfoProxy>()->userId;
    // The mode has to be right before the selection changes: stateFor() gives no bar for the
    // player's finished decoration in the default mode.
    const auto mode = isOwn && next->state == DecoState::COMPLETE ? Mode::EDIT_MODE : Mode::DEFAULT;
    if (!use<Mode>().is({mode})) use<Mode>().update(mode);
    const DecoKey key{next->decoId};
    use<SelectedObjectProxy>().setSelectedObject(key);
    use<FocusMediator>().lookAt(findOnMap(game(), key)); // it may have been out of sight
}

void DecoStateInfoPopupMediator::onTouchedBackGround() { use<SelectedObjectProxy>().setSelectedObject({}); }

// Needs decoId_ to be set, so call it only while a decoration is shown.
void DecoStateInfoPopupMediator::pickUp() const {
    farm().pickUpObject(farm().getDeco(*decoId_));
    farm().setPickUpObjectDragable(true);
}

void DecoStateInfoPopupMediator::onRotateDecoMenu() {
    const DecoRecord* deco = shownDeco();
    if (!deco || use<DecoActions>().refuseIfLocked(*deco)) return;
    pickUp();
    // There are only two directions here, 0 and 1, and each press changes between them. The record
    // isn't touched.
    turnTo(direction_ == 0 ? 1 : 0);
}

void DecoStateInfoPopupMediator::turnTo(int direction) {
    const auto node = farm().getDeco(*decoId_);
    // Without a node direction_ stays as it was, so it doesn't drift from what the map shows.
    if (!node) return;
    direction_ = direction;
    farm().setDecoRotate(*decoId_, common::isRotated(direction_));
    // Most decorations needn't have such cells: findChild() may find none, and the cast of a null
    // pointer is null again.
    if (auto* cells = dynamic_cast<WolfGridArea*>(node->findChild(WolfGridArea::ID)))
        cells->setRotated(common::isRotated(direction_));
}

void DecoStateInfoPopupMediator::onDecoMoveConfirm() {
    if (const DecoRecord* deco = shownDeco()) use<DecoActions>().move(*deco, direction_);
}

void DecoStateInfoPopupMediator::onSellDeco() {
    const DecoRecord* deco = shownDeco();
    if (!deco) return;
    // The player answers later, so the record is looked up again before it is sold. The bar lets
    // go even if it has disappeared meanwhile.
    use<DecoActions>().askToSell(*deco, *use<GameSceneMediator>().windowLayer, whileOpen([this] {
        if (const DecoRecord* sold = shownDeco()) use<DecoActions>().sell(*sold);
        letGo();
    }));
}

void DecoStateInfoPopupMediator::onInvenDecoMenu() {
    const DecoRecord* deco = shownDeco();
    if (!deco || !use<DecoActions>().mayStore(*deco)) return;
    use<DecoActions>().store(*deco);
    letGo();
}

// Closes the bar, but leaves the decoration where it was dragged: it is being sold or stored.
void DecoStateInfoPopupMediator::letGo() {
    // The id must go first. Clearing the selection calls hide(), which would otherwise find the
    // decoration and settle its position while it is being sold or stored.
    decoId_.reset();
    use<SelectedObjectProxy>().setSelectedObject({});
}

// --- Placing

// The OK button is pale until the answer is there.
void DecoStateInfoPopupMediator::onDecoBuyConfirm() {
    constexpr int PALE = 110;
    // Pending purchases share one token, and purchase_ only watches it. A second press during a
    // purchase takes the same token, so the button becomes opaque when the last holder lets go.
    Token purchase = purchase_.lock();
    if (!purchase) {
        layout().at("okButton").setOpacity(PALE);
        purchase = onRelease(whileOpen([this] { layout().at("okButton").setOpacity(255); }));
        purchase_ = purchase;
    }
    // If the purchase is refused before a command is sent, nobody else keeps the token. It is then
    // released at the end of this method, and the button recovers at once.
    use<DecoPlacement>().onDecoBuyConfirm(direction_, purchase);
}

void DecoStateInfoPopupMediator::onDecoBuyCancel() { use<DecoPlacement>().end(); }
// The direction is passed along because the ghost's record doesn't have the turn made on the map.
void DecoStateInfoPopupMediator::onInvenDecoConfirm() { use<DecoPlacement>().placeFromInventory(direction_); }
void DecoStateInfoPopupMediator::onSellInvenDeco() { use<DecoPlacement>().onSellInvenDeco(); }

}
