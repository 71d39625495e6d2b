/*
 * Turns a tap on a field into the action that the input mode and the field's state call for. run()
 * filters the tap and hands it to a handler for the mode; those that change a crop end in work(),
 * which checks the lock, plays sound and animation and launches the command. Records are looked up
 * again by id after a wait, because the list may change while a question is open or a command is
 * running. The modes for harvesting, sweeping, sowing and laying traps stay on from tap to tap,
 * and the answer handlers end them when nothing is left to do.
 */
#include "game/features/fields/SlotSelectHandler.h"

#include "common/records/types/Crop.h"
#include "common/rules/Prices.h"
#include "common/rules/Traps.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/fields/FieldRow.h"
#include "game/features/fields/PlotCommands.h"
#include "game/features/gif/GifRecorderPopupMediator.h"
#include "game/hud/MainUI.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/ShopStateProxy.h"
#include "game/ui/CandyQuestion.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::FieldState;
using Mode = InputModeProxy;
using enum Lanholm::PlantEffect;

SlotSelectHandler::SlotSelectHandler(Game& game)
    : Module(game) {
    observe(FarmTaps::FIELD, [this](const Id& fieldId) {
        // FieldRow is asked first and may keep the tap for itself; the shop's request below goes
        // to run() without that question.
        if (!use<FieldRow>().stillTakes(fieldId)) run(fieldId);
    });
    observe(ShopRequests::PLANT_ON_FIELD, [this](const Id& fieldId) { run(fieldId); });
}

// --- Taps

void SlotSelectHandler::run(const Id& fieldId) const {
    if (use<GifRecorderPopupMediator>().isOn()) return;
    // A field with a command under way ignores taps, on a friend's farm too, as this test comes
    // before the one for the owner.
    const FieldRecord* field = findUnlocked(fieldId);
    if (!field) return;
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return send(ON_OTHER_FARM, fieldId);
    const FieldState state = field->state;
    switch (use<Mode>().currentInputMode()) {
    case Mode::DEFAULT: return onDefaultTap(*field);
    // A field that is being eaten cannot be picked up for editing.
    case Mode::EDIT_MODE: return state == FieldState::INTERRUPTED ? void() : select(*field);
    case Mode::PLANTING_FROM_SHOP:
        // One empty field anywhere is enough to stay in the mode. The tapped field may still be
        // occupied, and then the planting handler ignores it.
        if (hasField(FieldState::READY)) return MySlotPlantingHandler(*field);
        endMode(); // there is no place for the seed before something is harvested
        return onDefaultTap(*field);
    case Mode::USE_ITEM_SELECT: return MySlotUseItemHandler(*field);
    case Mode::HARVEST_TARGET_SELECT:
        return state == FieldState::BEARED ? harvestCrop(*field) : onSlip(*field);
    case Mode::CLEAN_TARGET_SELECT: return onCleanTap(*field);
    default: return;
    }
}

void SlotSelectHandler::onDefaultTap(const FieldRecord& field) const {
    switch (field.state) {
    case FieldState::GROW:
    case FieldState::BEARED:
    case FieldState::WITHERED: return select(field);
    case FieldState::DONE: return clearCrop(field);
    case FieldState::READY:
        // Whoever goes on with a harvest that has just ended means the next field, not the seed that the shop
        // now shows there.
        engine::Engine::get().touches().surprise(use<GameSceneMediator>().menuLayer);
        // The category is set before the mode changes, so that whatever opens on the mode finds
        // the plants already chosen. The field's id travels as the mode's parameter.
        use<ShopStateProxy>().setShopCategory(ShopStateProxy::PLANT);
        return use<Mode>().update(Mode::SHOP_PLANT_WINDOW, field.fieldId);
    case FieldState::INTERRUPTED:
        // The tap means the pet that is eating and not the field. A pet missing from the current
        // list makes the tap do nothing, another player's pet is reported as a thief, and the
        // player's own is selected.
        const Lanholm::PetKey eater(field.attachedUserId, field.attachedFarmId, field.attachedPetId);
        if (!use<CurrentPetListProxy>().find(eater)) return;
        if (field.attachedUserId != field.userId) return send(THIEF_TAP, eater);
        use<SelectedObjectProxy>().setSelectedObject(eater);
    }
}

// A field whose helper hasn't been thanked is not swept away with the others.
void SlotSelectHandler::onCleanTap(const FieldRecord& field) const {
    if (use<CurrentUserRequestListProxy>().hasRequest(field.userId, common::RequestType::help(field))) return;
    field.state == FieldState::WITHERED || field.state == FieldState::DONE ? clearCrop(field) : onSlip(field);
}

// A tap beside the crops that are harvested or swept. Whoever has tapped them all may go on to sow at once.
void SlotSelectHandler::onSlip(const FieldRecord& field) const {
    using enum CurrentFieldListProxy::SlotCommand;
    const auto command = use<Mode>().is({Mode::HARVEST_TARGET_SELECT}) ? HARVEST : CLEAN;
    // An index of -1 says that no field is left for the command, so the mode ends. Otherwise only
    // the row is broken off and the mode stays.
    const bool isDone = use<CurrentFieldListProxy>().getSlotListIndexByCmd(field, command) == -1;
    isDone ? endMode() : use<FieldRow>().breakOff();
}

// --- Work

void SlotSelectHandler::harvestCrop(const FieldRecord& field) const {
    work(field, HarvestCropCmd(field),
         {SoundMediator::HARVEST_PLANT, PLANT_SLOT_EFFECT_ANIMATION_HARVEST, EffectTime::HARVEST},
         [this](const Answer&) {
             // The mode is checked again because the player may have left it before the answer
             // came, and another mode must not be ended by this harvest.
             if (use<Mode>().is({Mode::HARVEST_TARGET_SELECT}) && !hasField(FieldState::BEARED)) endMode();
         });
}

void SlotSelectHandler::clearCrop(const FieldRecord& field) const {
    // Only a growing crop costs candies and needs a question; in any other state the field is
    // cleared without one.
    if (field.state != FieldState::GROW) return clearAtOnce(field.fieldId);
    if (!findUnlocked(field.fieldId)) return;
    const int price = use<EnvironmentData>().settings.fieldClearPrice;
    // The handler keeps the id and not the record, since the list may change while the box is
    // open. clearAtOnce() looks the field up again and drops the request if it is gone or locked.
    const auto onAnswer = [this, price, id = field.fieldId](MessageBox::Choice answer) {
        if (answer == MessageBox::Choice::YES) {
            // The candies are counted when the player agrees, not when the question appears. A
            // lack of them falls through to endMode(), just like a refusal.
            if (use<ItemListProxy>().getCash() >= price) return clearAtOnce(id);
            use<MessageBox>().tell("LACK_CASH");
        }
        endMode();
    };
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("TXT_CLEAR_FIELD_CASH", price),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = onAnswer});
}

void SlotSelectHandler::clearAtOnce(const Id& fieldId) const {
    const FieldRecord* field = findUnlocked(fieldId);
    if (!field) return;
    work(*field, ClearCropCmd(*field),
         {SoundMediator::CLEAN_SLOT, PLANT_SLOT_EFFECT_ANIMATION_CLEAN, EffectTime::ETC},
         [this](const Answer&) {
             if (use<Mode>().is({Mode::CLEAN_TARGET_SELECT}) && !hasField(FieldState::WITHERED)) endMode();
         });
}

void SlotSelectHandler::skipCropGrow(const FieldRecord& field) const {
    const common::CropType* crop = use<EnvironmentData>().cropOn(field);
    const bool grows = field.state == FieldState::GROW;
    if (!crop || (!grows && field.state != FieldState::WITHERED) || !findUnlocked(field.fieldId)) return;
    // The state is remembered so that the candies go only into what was asked about: a crop that
    // was growing at the question and is ripe at the answer is left alone.
    const auto useMagic = [this, id = field.fieldId, state = field.state](const Token& payment) {
        const FieldRecord* now = findUnlocked(id); // it may have ripened meanwhile
        if (now && now->state == state)
            castMagic(*now, UseMagicToCropCmd(*now), [payment](const Answer&) {}); // kept until the answer
    };
    use<CandyQuestion>().ask(
        common::getRequireMagicNum(crop->growDuration - (grows ? field.passUpdatedAt : 0)), useMagic,
        grows ? "ASK_USECASH" : "ASK_USECASH_WITHERED_CROP");
}

void SlotSelectHandler::castMagic(const FieldRecord& field, const BaseLanholmApiCmd& command,
                                  Done done) const {
    work(field, command, {SoundMediator::USE_MAGIC, PLANT_SLOT_EFFECT_ANIMATION_MAGIC, EffectTime::MAGIC},
         std::move(done));
}

void SlotSelectHandler::MySlotPlantingHandler(const FieldRecord& field) const {
    // The parameter is null if the mode carries no planting, and the crop is null for an unknown
    // type. Either way nothing is sown.
    const auto* planting = use<Mode>().param<Mode::Planting>();
    const auto* crop = planting ? use<CropTypeListProxy>().getPlantInfo(planting->cropTypeId) : nullptr;
    if (!crop || field.state != FieldState::READY) return;
    // Fields that are being sown are paid for only when their answers arrive.
    const auto unpaid = std::ranges::count_if(
        use<CurrentFieldListProxy>().getReadySlotList(),
        [this](const FieldRecord& empty) { return use<CommandLauncher>().isLocked(lockKey(empty)); });
    // The sowings under way are added to this one: with two fields locked, the check is made for
    // three seeds. Checking for one would let quick taps sow more than the player can pay for.
    if (use<Prices>().checkCanBuyItem(crop->buyPrice, static_cast<int>(unpaid) + 1)) return;
    work(field, PlantCropCmd(field, crop->id),
         {SoundMediator::PLANT_SLOT, PLANT_SLOT_EFFECT_ANIMATION_PLOW, EffectTime::ETC},
         [this, price = crop->buyPrice](const Answer&) {
             if (!use<Mode>().is({Mode::PLANTING_FROM_SHOP})) return;
             // Sowing goes on while the next seed can be paid for and an empty field remains.
             if (use<Prices>().findShortage(price) || !hasField(FieldState::READY)) endMode();
         });
}

void SlotSelectHandler::MySlotUseItemHandler(const FieldRecord& field) const {
    const Id* trap = use<Mode>().param<Id>();
    if (!trap || !use<ItemListProxy>().isHaveItem(*trap)) return;
    if (const auto refusal = refusalOfTrap(field)) return use<MainUI>().setText("Temp_Label", *refusal);

    // The brush hangs on the field's node until the answer handler removes it. work() must
    // therefore really launch the command; run() has just found the field unlocked, so it does.
    const auto brush = farm()
                           .getSlot(field.fieldId)
                           ->add(Lanholm::PimObject::create("effect/animation/slot/painting.pim"), 20);
    brush->setPosition({10, 0});
    brush->playLoop();
    // The item's id is copied into the handler, because the pointer leads into the mode's
    // parameter, which may have changed when the answer comes. Using up the last item ends the
    // mode.
    work(field, UseFunctionalItemCmd(field, *trap),
         {SoundMediator::PLANT_SLOT, PLANT_SLOT_EFFECT_ANIMATION_NONE, EffectTime::ETC},
         [this, brush, trap = *trap](const Answer&) {
             brush->removeFromParent();
             if (!use<ItemListProxy>().isHaveItem(trap)) endMode();
         });
}

// An empty optional means that the trap may be laid. Any string, even an empty one, is a refusal
// and stops the caller.
std::optional<std::string> SlotSelectHandler::refusalOfTrap(const FieldRecord& field) const {
    const auto text = [this](const char* key) { return use<LocalizeManager>().getString(key); };
    if (field.fieldTypeId == common::FIELD_TYPE_CASH) return text("TXT_USE_ITEM_SELECT_CASHFIELD");
    switch (field.state) {
    case FieldState::READY: return text("TXT_USE_ITEM_SELECT_READY");
    case FieldState::WITHERED: return text("TXT_USE_ITEM_SELECT_WITHERED");
    case FieldState::DONE: return text("TXT_USE_ITEM_SELECT_DONE");
    case FieldState::INTERRUPTED: return text("TXT_USE_ITEM_SELECT_INTERRUPTED");
    case FieldState::GROW:
    case FieldState::BEARED: break;
    }
    // Growing and ripe crops get this far. A number of 0 or less means that nothing has been laid
    // yet; a field takes one item at a time.
    if (field.useItemId.number() <= 0) return {};
    const common::Trap laid = trapOf(field.useItemId, use<EnvironmentData>());
    if (laid == common::Trap::NONE) return "";
    return text(laid == common::Trap::HONEY ? "TXT_USE_ITEM_SELECT_HONEY" : "TXT_USE_ITEM_SELECT_HOT");
}

void SlotSelectHandler::work(const FieldRecord& field, const BaseLanholmApiCmd& command, const Work& how,
                             Done done) const {
    const Id id = field.fieldId;
    // The last gate before a command: callers may come from a question box or another class, so
    // the lock is tested here once more.
    if (!findUnlocked(id)) return;
    send(SoundMediator::PLAY_EFFECT, how.sound);
    farm().setPlantEffectAnimationType(id, how.effect);
    // The handler takes only the id and `done`, since `field` and `how` are references that need
    // not outlive this call. The animation is reset before `done` runs, whether the command
    // succeeded or not.
    runAsyncCmd(command, {.lock = lockKey(field), .node = farm().getSlot(id), .seconds = how.seconds},
                [this, id, done = std::move(done)](const Answer& answer) {
                    farm().setPlantEffectAnimationType(id, PLANT_SLOT_EFFECT_ANIMATION_NONE);
                    if (done) done(answer);
                });
}

const FieldRecord* SlotSelectHandler::findUnlocked(const Id& fieldId) const {
    // Null stands for both a missing and a locked field. The pointer leads to the list's record,
    // so look it up again after any wait instead of keeping it.
    const FieldRecord* field = use<CurrentFieldListProxy>().find(fieldId);
    return field && !use<CommandLauncher>().isLocked(lockKey(*field)) ? field : nullptr;
}

bool SlotSelectHandler::hasField(FieldState state) const {
    return use<CurrentFieldListProxy>().getFieldByState(state);
}

void SlotSelectHandler::select(const FieldRecord& field) const {
    use<SelectedObjectProxy>().setSelectedObject(FieldKey{field.fieldId});
}

void SlotSelectHandler::endMode() const { use<FieldRow>().end(); }

}
