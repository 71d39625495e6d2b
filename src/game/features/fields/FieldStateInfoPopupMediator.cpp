/*
 * Shows the panel of the selected field and turns taps on its buttons into work on that field. A
 * selection picks one of three layout states from the input mode and the field's owner, notes the
 * field's id and opens the panel, which onOpen then fills. Refreshes redraw the progress, and the
 * buttons too once the field's state has changed. Taps pass the record on to SlotSelectHandler or
 * PlotEditor. To close, the handlers empty the selection, and DESELECTED leads to hide.
 */
#include "game/features/fields/FieldStateInfoPopupMediator.h"

#include "common/records/Item.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Settings.h"
#include "common/rules/Levels.h"
#include "common/rules/Prices.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/FarmViews.h"
#include "game/farm/FocusMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/fields/PlotEditor.h"
#include "game/features/fields/SlotSelectHandler.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/percentText.h"
#include "game/model/EnvironmentData.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/UiLockInfoListProxy.h"
#include "game/ui/CandyQuestion.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::FieldState;

namespace {

constexpr const char* LAYOUT = "FieldStateInfoPopupUI";
constexpr const char* RIGHT_BUTTON = "fw_QVN_slot_right_btn";
constexpr float SMALL_THUMBNAIL = 0.8f;

int harvestExpOf(const common::CropType& crop) {
    // Experience is one of the rows among the crop's harvest drops. The first such row counts, and
    // a crop without one gives 0.
    const auto row =
        std::ranges::find(crop.dropItem.harvest, Id(common::ItemType::EXP), &common::DropRow::itemId);
    return row == crop.dropItem.harvest.end() ? 0 : row->num;
}

std::string candyText(int seconds) { return "X " + std::to_string(common::getRequireMagicNum(seconds)); }

}

FieldStateInfoPopupMediator::FieldStateInfoPopupMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .fillsScreen = true}) {
    using enum UiEventKind;
    using Self = FieldStateInfoPopupMediator;
    // One button can mean different things by state: the right button works on the crop in OWNER
    // but cancels the purchase in MAKE. The arrows and the flEmptyButtons come in pairs that share
    // a handler.
    constexpr const char *OWNER = POPUP_STATE_OwnerSlotInfoState, *MOVE = POPUP_STATE_MoveSlotInfoState,
                         *MAKE = POPUP_STATE_MakeSlotInfoState;
    static constexpr Binding<Self> BINDINGS[] = {
        {LAYOUT, OWNER, "touchedLayerForBackground", TOUCH_END, &Self::deselect},
        {LAYOUT, OWNER, RIGHT_BUTTON, TOUCH_END, &Self::onTouchDoBtn},
        {LAYOUT, OWNER, "fw_QVN_slot_left_btn", TOUCH_END, &Self::onTouchPlantCleanBtn},
        {LAYOUT, OWNER, "prevButton", TOUCH_END, &Self::onTouchPrevSlotBtn},
        {LAYOUT, OWNER, "flEmptyButton6", TOUCH_END, &Self::onTouchPrevSlotBtn},
        {LAYOUT, OWNER, "nextButton", TOUCH_END, &Self::onTouchNextSlotBtn},
        {LAYOUT, OWNER, "flEmptyButton5", TOUCH_END, &Self::onTouchNextSlotBtn},
        {LAYOUT, MOVE, "okButton", TOUCH_END, &Self::onSlotMoveConfirm},
        {LAYOUT, MOVE, "sellButton", TOUCH_END, &Self::onTouchSellSlotBtn},
        {LAYOUT, MOVE, "prevButton", TOUCH_END, &Self::onTouchPrevSlotBtn},
        {LAYOUT, MOVE, "flEmptyButton4", TOUCH_END, &Self::onTouchPrevSlotBtn},
        {LAYOUT, MOVE, "nextButton", TOUCH_END, &Self::onTouchNextSlotBtn},
        {LAYOUT, MOVE, "flEmptyButton3", TOUCH_END, &Self::onTouchNextSlotBtn},
        {LAYOUT, MAKE, "okButton", TOUCH_END, &Self::onAddSlotMenu},
        {LAYOUT, MAKE, RIGHT_BUTTON, TOUCH_END, &Self::onSlotMoveCancel},
    };
    use<UiEvents>().bind(*this, BINDINGS);

    observe(SelectedObjectProxy::SELECTED, [this] { onSelectObject(); });
    observe(SelectedObjectProxy::DESELECTED, [this] { hide(); });
    // A tap on a tile moves only the plot that is being bought, which is selected under the id
    // GHOST. With a real field selected the tap is ignored here.
    observe(FarmTaps::PLACE, [this](const Lanholm::TilePosition& tile) {
        if (use<SelectedObjectProxy>().isSelected(FieldKey{Lanholm::GHOST})) use<PlotEditor>().bringTo(tile);
    });
    // These bring the answers to the questions that checkLocks asks.
    observe(UiLockInfoListProxy::CHECK_HARVEST_BTN_LOCK, [this](const auto& lock) { applyLock(lock); });
    observe(UiLockInfoListProxy::CHECK_MAGIC_BTN_LOCK, [this](const auto& lock) { applyLock(lock); });
}

// --- Opening and closing

void FieldStateInfoPopupMediator::onSelectObject() {
    const auto* selected = use<SelectedObjectProxy>().getSelected<FieldKey>();
    // An open panel ignores a new selection, so it has to be closed before it can show another
    // field.
    if (!selected || isOpen()) return;
    const FieldRecord* field = use<CurrentFieldListProxy>().find(selected->fieldId);
    const auto& mode = use<InputModeProxy>();
    // Buying comes first because the plot has no record yet that could be checked for its owner. A
    // field of somebody else opens nothing.
    if (mode.is({InputModeProxy::MAKE_SLOT}))
        state_ = POPUP_STATE_MakeSlotInfoState;
    else if (field && field->userId == use<OwnerInfoProxy>()->userId)
        state_ = mode.is({InputModeProxy::EDIT_MODE}) ? POPUP_STATE_MoveSlotInfoState
                                                      : POPUP_STATE_OwnerSlotInfoState;
    else
        return;
    // Both the state and the id must be set before open, as onOpen reads them.
    fieldId_ = selected->fieldId;
    open();
}

void FieldStateInfoPopupMediator::onOpen() {
    // With no previous state, the first updateSlotUI sees a change and sets all the buttons, even
    // if the last field shown was in the same state.
    slotPreviousState_.reset();
    layout().setState(state_);
    // The menu would look as if it took taps, which only close the card.
    if (layout().currentState() == POPUP_STATE_OwnerSlotInfoState)
        keepWhileOpen(use<MainUIMediator>().fold());
    if (const auto background = layout().getComponent("touchedLayerForBackground"))
        background->setHandleMoveEvent(false);
    layout().setText("decoNameLabel", use<LocalizeManager>().getString("SLOT_TXT"));
    const FieldRecord* field = shownField();
    // While a plot is being bought its type comes as the parameter of the input mode, otherwise
    // from the record. With neither, the plain picture is shown.
    const auto* bought = use<InputModeProxy>().param<common::FieldType>();
    const bool isCandyField =
        bought ? *bought == common::FIELD_TYPE_CASH : field && field->fieldTypeId == common::FIELD_TYPE_CASH;
    layout().setImage("fw_QVN_slot_makeSlot_thumb",
                      isCandyField ? "UI/shop/high_slot___50p.png" : "UI/shop/slot__50p.png");
    // A plot being bought needs no more than its name and picture. The rest needs a record.
    if (!field) return;
    for (const char* id :
         {"prevButton", "nextButton", "flEmptyButton3", "flEmptyButton4", "flEmptyButton5", "flEmptyButton6"})
        layout().setVisible(id, use<CurrentFieldListProxy>().getListN() > 1);
    showCrop(*field);
    if (layout().currentState() == POPUP_STATE_MoveSlotInfoState) return initMoveSlotInfoState(*field);
    updateSlotUI();
}

void FieldStateInfoPopupMediator::hide() {
    if (!isOpen()) return;
    // The field has to be settled before the id is reset and the panel closed, because shownField
    // gives null after either.
    if (const FieldRecord* field = shownField()) use<PlotEditor>().settle(*field);
    fieldId_.reset();
    close();
    use<ViewModeProxy>().redrawFlatView();
}

const FieldRecord* FieldStateInfoPopupMediator::shownField() const {
    // The record is looked up by its id at each call instead of being kept, so a field that has
    // left the list gives null and the callers stop.
    return isOpen() && fieldId_ ? use<CurrentFieldListProxy>().find(*fieldId_) : nullptr;
}

void FieldStateInfoPopupMediator::showCrop(const FieldRecord& field) const {
    // A bare field counts as having no crop: it shows 0 experience and the picture of the plot. A
    // trap is named in brackets below the crop, but only in the owner's state, not while moving.
    const common::CropType* crop =
        field.state == FieldState::READY ? nullptr : use<EnvironmentData>().cropOn(field);
    layout().setText("fw_QVN_plant_xp_txt", std::to_string(crop ? harvestExpOf(*crop) : 0));
    layout().setVisible("fw_QVN_slot_makeSlot_thumb", !crop);
    if (!crop) return;
    const auto* trap = use<FunctionalTypeInfoListProxy>().getFunctionalInfo(field.useItemId);
    const bool namesTrap = trap && layout().currentState() == POPUP_STATE_OwnerSlotInfoState;
    layout().setText("decoNameLabel", namesTrap ? crop->name + "\n(" + trap->name + ")" : crop->name);
}

// Without a scale the place is left empty.
void FieldStateInfoPopupMediator::showThumbnail(const FieldRecord& field, std::optional<float> scale) const {
    engine::Node& place = layout().at("fw_QVN_slot_thumb_layer");
    // The old picture goes in any case, so calling this without a scale, or for a field without a
    // crop, clears the place.
    place.removeAllChildren();
    if (scale && use<EnvironmentData>().cropOn(field))
        attachThumbnail(game(), place, Thumbnail::CROP, field.cropTypeId, scale);
}

void FieldStateInfoPopupMediator::select(const FieldRecord* field) const {
    if (field) use<SelectedObjectProxy>().setSelectedObject(FieldKey{field->fieldId});
}

void FieldStateInfoPopupMediator::deselect() { use<SelectedObjectProxy>().setSelectedObject({}); }

// A field can't be moved while a pet eats there, so the edit mode passes over it.
void FieldStateInfoPopupMediator::step(int direction) const {
    const auto& fields = use<CurrentFieldListProxy>();
    const bool isMoving = layout().currentState() == POPUP_STATE_MoveSlotInfoState;
    // Looks further away with each round: going back, it tries the places -1, -2, -3 and so on, up
    // to the number of fields. Outside the edit mode the first neighbour is taken. If each one
    // tried is being eaten, the selection stays as it is.
    for (int places = 1; fieldId_ && places <= static_cast<int>(fields.getListN()); ++places) {
        const FieldRecord* next = fields.getNeighbour(*fieldId_, places * direction);
        if (isMoving && next->state == FieldState::INTERRUPTED) continue;
        select(next);
        return use<FocusMediator>().lookAt(farm().getSlot(next->fieldId)); // it may have been out of sight
    }
}

// --- The crop

void FieldStateInfoPopupMediator::updateSlotUI() {
    const FieldRecord* field = shownField();
    if (!field || layout().currentState() != POPUP_STATE_OwnerSlotInfoState) return;
    // Stores the new state and yields the one that the buttons showed until now. Buttons,
    // thumbnail and locks are redone only when the two differ, while the progress below is redrawn
    // at each refresh.
    const auto before = std::exchange(slotPreviousState_, field->state);
    if (before != field->state) showState(*field);
    // Who is about to harvest pays no candies for a crop that has just withered.
    if (before == FieldState::BEARED && field->state == FieldState::WITHERED)
        engine::Engine::get().touches().surprise(layout().getComponent(RIGHT_BUTTON));
    showProgress(*field);
}

void FieldStateInfoPopupMediator::showState(const FieldRecord& field) {
    const bool isRipe = field.state == FieldState::BEARED, isWithered = field.state == FieldState::WITHERED,
               grows = field.state == FieldState::GROW, isEaten = field.state == FieldState::DONE,
               isBeingEaten = field.state == FieldState::INTERRUPTED;
    // Candies speed up growth or revive a withered crop, and both of these can also be cleared
    // away, as can an eaten one. A ripe crop thus has only the right button, with the harvest
    // icon, and an eaten one only the left.
    const bool takesCandy = grows || isWithered, canBeCleared = takesCandy || isEaten;
    Layout& panel = layout();
    panel.setVisible(RIGHT_BUTTON, isRipe || takesCandy);
    panel.setVisible("fw_QVN_slot_right_btn_magic_num", takesCandy);
    panel.setVisible("fw_QVN_slot_right_btn_magic_icon", takesCandy);
    panel.setVisible("fw_QVN_slot_right_btn_harvest_icon", isRipe);
    panel.setVisible("fw_QVN_slot_left_btn", canBeCleared);
    panel.setVisible("fw_QVN_slot_left_btn_disable", !canBeCleared);
    panel.setVisible("fw_QVN_slot_grow_icon", grows);
    panel.setVisible("fw_QVN_slot_wither_icon", isWithered);
    panel.setVisible("progressBar_ani", !isWithered && !isEaten && !isBeingEaten);

    if (isRipe || isBeingEaten) showThumbnail(field, SMALL_THUMBNAIL);
    if (isEaten) showThumbnail(field, 1);
    if (takesCandy) showThumbnail(field, {});
    // Reviving costs as much as the whole growing time, which doesn't change, so it is set once
    // here. The price for a growing crop falls with the time left and is set in showProgress.
    if (const auto* crop = use<EnvironmentData>().cropOn(field); crop && isWithered)
        panel.setText("fw_QVN_slot_right_btn_magic_num", candyText(crop->growDuration));
    // Must come last, since a lock of the style HIDE takes away the right button that was made
    // visible above.
    checkLocks(field);
}

void FieldStateInfoPopupMediator::checkLocks(const FieldRecord& field) {
    // The old message is dropped first, so a lock that has been lifted leaves nothing behind.
    // Locks that still hold set it again through applyLock, and onTouchDoBtn reads it right after
    // this call.
    lockMessage_.reset();
    if (field.state == FieldState::BEARED) use<UiLockInfoListProxy>().CheckHarvestBtn();
    if (field.state == FieldState::GROW || field.state == FieldState::WITHERED)
        use<UiLockInfoListProxy>().CheckMagicToCropBtn();
}

// A beginner's ripe crops don't wither.
bool FieldStateInfoPopupMediator::staysFresh() const {
    return isProtected(use<OwnerInfoProxy>()->level, &common::NewbieAdvantage::N1,
                       use<EnvironmentData>().settings);
}

void FieldStateInfoPopupMediator::showProgress(const FieldRecord& field) const {
    const auto& texts = use<LocalizeManager>();
    const auto say = [this](std::string text) { layout().setText("progressBar_label", std::move(text)); };
    auto& bar = layout().at<Lanholm::PimObject>("progressBar_ani");
    // At least 1, so that a state without a duration doesn't divide by zero below. With a duration
    // of 200 and 50 passed, the ratio is 0.25. The clamp keeps it within the bar when the time has
    // run over.
    const int duration = std::max(stateDuration(field, use<EnvironmentData>()).value_or(0), 1);
    const float passed =
        std::clamp(static_cast<float>(field.passUpdatedAt) / static_cast<float>(duration), 0.f, 1.f);
    const auto showRatio = [&](float ratio, const std::string& heading) {
        bar.gotoRatio(ratio);
        say(heading + percentText(ratio) + "\n" +
            texts.getString("PET_STATUS_REMAIN_TIME",
                            use<TimeTexts>().getRemainTimeTextForPlantInfoPop(field)));
    };
    bar.setLook("fill", field.state == FieldState::BEARED ? "ripe" : "");
    switch (field.state) {
    case FieldState::BEARED:
        // A ripe crop counts down to withering: with 0.25 of the time passed the bar stands at
        // 0.75. For a protected beginner it stays full and no remaining time is given.
        if (!staysFresh()) return showRatio(1 - passed, "");
        bar.gotoRatio(1);
        return say(percentText(1));
    case FieldState::WITHERED: return say(texts.getString("SLOT_STATUS_WITHERED"));
    case FieldState::DONE: return say(texts.getString("SLOT_STATUS_DONE"));
    case FieldState::READY: bar.gotoRatio(1); return say(texts.getString("SLOT_STATUS_READY"));
    case FieldState::GROW:
        // The price is for the seconds that are left: with 50 of 200 passed, for 150.
        layout().setText("fw_QVN_slot_right_btn_magic_num", candyText(duration - field.passUpdatedAt));
        return showRatio(passed, texts.getString("PETSTATUS_GROWING"));
    case FieldState::INTERRUPTED: return say(texts.getString("PET_STATUS_EAT"));
    }
}

void FieldStateInfoPopupMediator::applyLock(const common::UiLockInfo& lock) {
    if (!isOpen()) return;
    // This style leaves the button visible and only keeps the text for the next tap on it. A lock
    // without a text of its own gets the general one.
    if (lock.lockStyle == common::LockStyle::MESSAGE)
        lockMessage_ = lock.param.empty() ? use<LocalizeManager>().getString("SLOT_LOCKED") : lock.param;
    if (lock.lockStyle == common::LockStyle::HIDE) layout().setVisible(RIGHT_BUTTON, false);
}

void FieldStateInfoPopupMediator::onTouchDoBtn() {
    const FieldRecord* field = shownField();
    if (!field) return;
    checkLocks(*field); // a quest may have lifted the lock since
    // A lock stops the tap before anything is harvested or paid for.
    if (lockMessage_) return use<MessageBox>().showMessage(*lockMessage_);
    if (field->state == FieldState::BEARED) {
        use<SlotSelectHandler>().harvestCrop(*field);
        use<InputModeProxy>().update(InputModeProxy::HARVEST_TARGET_SELECT);
        deselect();
    } else if (field->state == FieldState::GROW || field->state == FieldState::WITHERED) {
        use<SlotSelectHandler>().skipCropGrow(*field);
        // If the player is still to be asked about the candies, the panel stays on this field.
        // Without the question it moves on to the field that the list proposes for this command,
        // and if there is none, select does nothing.
        if (!use<CandyQuestion>().isSuppressed()) return;
        using enum CurrentFieldListProxy::SlotCommand;
        const auto& fields = use<CurrentFieldListProxy>();
        select(fields.at(
            fields.getSlotListIndexByCmd(*field, field->state == FieldState::GROW ? SKIP_GROW : MAGIC)));
    }
}

void FieldStateInfoPopupMediator::onTouchPlantCleanBtn() {
    const FieldRecord* field = shownField();
    if (!field) return;
    // The crop of this field is cleared first, then the mode changes so that the player can go on
    // with other fields, and the panel closes last.
    use<SlotSelectHandler>().clearCrop(*field);
    use<InputModeProxy>().update(InputModeProxy::CLEAN_TARGET_SELECT);
    deselect();
}

// --- Moving, selling and buying

void FieldStateInfoPopupMediator::initMoveSlotInfoState(const FieldRecord& field) const {
    // Both are needed: a bare field shows neither thumbnail nor frame, whatever cropOn would give
    // for it.
    const bool hasCrop = field.state != FieldState::READY && use<EnvironmentData>().cropOn(field);
    if (hasCrop) showThumbnail(field, SMALL_THUMBNAIL);
    layout().setVisible("borderWindow2", hasCrop);
    layout().setText("priceLabel", std::to_string(use<PlotEditor>().sellPriceOf(field)));
}

void FieldStateInfoPopupMediator::onSlotMoveConfirm() {
    if (const FieldRecord* field = shownField()) use<PlotEditor>().move(*field);
}

void FieldStateInfoPopupMediator::onSlotMoveCancel() {
    // The mode is left before the selection is emptied, so the purchase is already over when the
    // panel closes.
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    deselect();
}

void FieldStateInfoPopupMediator::onAddSlotMenu() { use<PlotEditor>().buy(); }

void FieldStateInfoPopupMediator::onTouchSellSlotBtn() {
    if (const FieldRecord* field = shownField())
        use<PlotEditor>().askToSell(*field, [this, id = field->fieldId] {
            // The question may be answered when the panel has closed or shows another field. If it
            // was asked for field 3 and the panel now shows 5, nothing is sold.
            if (fieldId_ == id) onSellSlotCallBack();
        });
}

void FieldStateInfoPopupMediator::onSellSlotCallBack() {
    const FieldRecord* field = shownField();
    if (!field) return;
    // Looked at only now, after the player has agreed, because a pet may have come to eat while
    // the question was open.
    if (field->state == FieldState::INTERRUPTED) return use<MessageBox>().tell("CANNOT_SLOT_SELL_TXT");
    use<PlotEditor>().sell(*field);
    fieldId_.reset(); // or closing would put a dragged field back while it is being sold
    deselect();
}

}
