/*
 * Keeps the field slots on the farm in step with the field list and the input mode. Notices from
 * the list lead to draw, which makes or updates a slot with its crop, state, wish balloon and
 * helper's picture, or to the slot's removal. Changes of mode alter opacity, touch and balloons,
 * and bring or remove the ghost of a field being bought. Callbacks that run later keep only a
 * field's id and look the record up again, since the list may have changed by then.
 */
#include "game/features/fields/CurrentFieldListMediator.h"

#include "engine/Action.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/FarmViews.h"
#include "game/farm/LongPress.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/gif/GifRecorderPopupMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/chance.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/knownUser.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/FriendThumb.h"
#include "game/ui/MessageBox.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::FieldState;
using Lanholm::GHOST;

namespace {

constexpr const char* BALLOON = "fieldWishPim";

enum SlotWishType { WISH_COMMAND_READY = 1, WISH_COMMAND_CLEAN = 4 }; // frames of the balloon

// Every balloon has a pause of its own, so that they wobble out of step.
engine::Action wobble() {
    using namespace action;
    // One round is a pause of 7 to 17 seconds, three swings of 0.4 seconds each, and 0.1 seconds
    // to come to rest at 3.5 degrees. The pause is drawn once, when the action is built, so a
    // balloon keeps its own rhythm.
    return repeatAction(
        sequence({delay(chance::between(7.f, 17.f)),
                  repeatAction(sequence({rotateTo(7, 0.2f), rotateTo(-7, 0.2f)}), 3), rotateTo(3.5f, 0.1f)}));
}

}

CurrentFieldListMediator::CurrentFieldListMediator(Game& game)
    : Module(game) {
    observe(CurrentFieldListProxy::UPDATE, [this] { update(); });
    // The notice carries ids only; one that is no longer in the list is passed over.
    observe(CurrentFieldListProxy::UPDATE_LIST, [this](const std::vector<Id>& changed) {
        for (const Id& id : changed)
            if (const FieldRecord* field = use<CurrentFieldListProxy>().find(id)) draw(*field);
    });
    observe(CurrentFieldListProxy::REMOVE_LIST, [this](const std::vector<FieldRecord>& gone) {
        for (const FieldRecord& field : gone) farm().removeSlot(field.fieldId);
    });
    observe(CurrentFarmGuestListProxy::UPDATE, [this] { attachFriendThumbReciever(); });
    observe(CurrentFarmGuestListProxy::UPDATE_LIST, [this] { attachFriendThumbReciever(); });
    observe(CurrentFarmGuestListProxy::REMOVE_LIST, [this] { attachFriendThumbReciever(); });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    // The layer matters only while the farm is being arranged: the fields are dimmed when tiles
    // are edited and full otherwise.
    observe(EditModeProxy::UPDATE, [this] {
        if (use<InputModeProxy>().isArranging()) setAllCurrentSlotOpacity(!use<EditModeProxy>().isTileMode());
    });
}

void CurrentFieldListMediator::update() const {
    // Clearing first also takes away slots whose fields have left the list; draw then makes the
    // rest anew.
    farm().removeAllSlot();
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) draw(field);
}

void CurrentFieldListMediator::draw(const FieldRecord& field) const {
    if (use<FarmViewProxy>().isGamePlaying()) return;
    const Lanholm::TilePosition tile(field.x, field.y);
    // Must be asked before addSlot, as it decides between making a slot and moving one.
    const bool isNew = !farm().getSlot(field.fieldId);
    if (isNew) {
        farm().addSlot(field.fieldId, tile, static_cast<Lanholm::FieldType>(field.fieldTypeId));
        // Registered once, when the slot is made. The record is looked up at the moment of the
        // press, which counts only on the player's own farm, for a field that still exists and is
        // not interrupted, and not while the GIF recorder is on.
        use<LongPress>().watch(FieldKey{field.fieldId}, [this, id = field.fieldId] {
            if (use<GifRecorderPopupMediator>().isOn()) return false;
            const FieldRecord* pressed = use<CurrentFieldListProxy>().find(id);
            return use<CurrentFarmInfoProxy>().isMyFarm() && pressed &&
                   pressed->state != FieldState::INTERRUPTED;
        });
    } else if (!use<SelectedObjectProxy>().isSelected(FieldKey{field.fieldId})) {
        // A selected field is left where it is, because the player may be moving it and a redraw
        // would throw it back to its recorded tile.
        farm().setPlantPosition(field.fieldId, tile);
    }
    // A crop type of -1 means that nothing is planted, so no type is set.
    if (field.cropTypeId != -1) farm().setPlantType(field.fieldId, field.cropTypeId);
    farm().setPlantState(field.fieldId, use<CurrentFieldListProxy>().getFieldState(field));
    setSlotWishBalloon(field);
    farm().setPlantEffectAnimationType(field.fieldId, Lanholm::PLANT_SLOT_EFFECT_ANIMATION_NONE);
    addFriendThumb(field);
}

// While the player works field after field, a balloon with another wish would only take the taps on the crop
// behind it.
bool CurrentFieldListMediator::hasWish(const FieldRecord& field) const {
    using Mode = InputModeProxy;
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return false;
    const auto& mode = use<InputModeProxy>();
    // The two states fall silent in different modes: a ready field while fields are being tidied,
    // a done one while harvesting or planting from the shop.
    if (field.state == FieldState::READY) return !mode.isTidyingFields();
    return field.state == FieldState::DONE &&
           !mode.is({Mode::HARVEST_TARGET_SELECT, Mode::PLANTING_FROM_SHOP});
}

void CurrentFieldListMediator::updateWishes() const {
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) {
        const auto slot = farm().getSlot(field.fieldId);
        // A field with a command under way is drawn by the answer.
        if (!slot || use<CommandLauncher>().isLocked(lockKey(field))) continue;
        const bool isShown = slot->findChild(BALLOON);
        // Only a balloon that is missing or no longer wanted is touched, so the others keep
        // wobbling undisturbed. A change from one wish to another comes through draw.
        if (isShown != hasWish(field)) setSlotWishBalloon(field);
    }
}

// The slot has to exist: draw has just made or found it, and updateWishes has checked for it.
void CurrentFieldListMediator::setSlotWishBalloon(const FieldRecord& field) const {
    const auto slot = farm().getSlot(field.fieldId);
    auto* old = dynamic_cast<Lanholm::PimObject*>(slot->findChild(BALLOON));
    if (!hasWish(field)) return old ? old->removeFromParent() : void();
    // hasWish lets only READY and DONE through, so the second frame stands for DONE.
    const int wish = field.state == FieldState::READY ? WISH_COMMAND_READY : WISH_COMMAND_CLEAN;
    if (old) return old->gotoAndStop(wish); // not made anew: a progress bar may have hidden it
    const auto balloon = slot->add(Lanholm::PimObject::create("effect/icon/slot/field.pim"), 1);
    balloon->setId(BALLOON);
    slot->setSign(balloon);
    balloon->gotoAndStop(wish);
    balloon->setPosition({0, -60});
    balloon->run(wobble());
}

// At home the player sees who has revived their crops; elsewhere, only their own helps.
void CurrentFieldListMediator::addFriendThumb(const FieldRecord& field) const {
    const auto slot = farm().getSlot(field.fieldId);
    // The value -1 means that nobody has helped, and a picture from an earlier help is taken away.
    if (field.helpFriendUserId == -1) return FriendThumb::remove(slot);
    const GuestInfo* guest = use<CurrentFarmGuestListProxy>().getGuestInfo(field.helpFriendUserId);
    // If the guest list does not hold the helper yet, nothing is attached now; the notices of that
    // list call this again for all fields. A picture already there is kept.
    if (!slot || !guest || FriendThumb::find(slot)) return;
    const bool isPlayer = guest->userId == use<OwnerInfoProxy>()->userId;
    // If player 5 visits farm 9, a field helped by 5 shows a picture and one helped by 7 does not.
    // On farm 5 both would show.
    if (isPlayer || use<CurrentFarmInfoProxy>().isMyFarm())
        FriendThumb::attach(game(), *slot, FriendThumb::FIELD,
                            isPlayer ? knownUser(game(), guest->userId) : *guest,
                            [this, id = field.fieldId] { thankHelper(id); });
}

void CurrentFieldListMediator::attachFriendThumbReciever() const {
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) addFriendThumb(field);
}

// Only the owner gives thanks, and not while a thief eats there, whose sign hangs before the balloon: any
// other tap is meant for the field. After a refusal the balloon is gone until the field is drawn again.
void CurrentFieldListMediator::thankHelper(const Id& fieldId) const {
    const FieldRecord* field = use<CurrentFieldListProxy>().find(fieldId);
    if (!field) return;
    // An interrupted field whose attached user is its owner does not count as robbed, so the owner
    // can still give thanks there.
    const bool isRobbed = field->state == FieldState::INTERRUPTED && field->attachedUserId != field->userId;
    // The tap is passed on as one on the field itself, named by object type and id joined with an
    // underscore.
    if (isRobbed || !use<CurrentFarmInfoProxy>().isMyFarm())
        return use<FarmTaps>().onSelectGameObject(std::to_string(Lanholm::FARM_OBJECT_SLOT) + "_" +
                                                  fieldId.text());
    CheckHelpFriendSlot command(*field);
    command.onRefusal = [](Game& run, const Answer&) {
        run.use<MessageBox>().tell("ERROR_CROP_BECAUSE_ONE_SECOND");
        return false;
    };
    // Held weakly, so that waiting for the answer does not keep alive a slot that has been removed
    // meanwhile.
    const std::weak_ptr<engine::Node> slot = farm().getSlot(fieldId);
    // The lock uses the key that updateWishes checks, so a change of mode leaves this field's
    // balloon alone until the answer is in.
    runAsyncCmd(command, {.lock = lockKey(*field), .node = slot, .seconds = EffectTime::ETC},
                [slot](const Answer&) { FriendThumb::remove(slot.lock()); });
}

void CurrentFieldListMediator::onInputModeUpdate() const {
    using Mode = InputModeProxy;
    const auto& mode = use<InputModeProxy>();
    // Every change of mode removes the old ghost before a new one may be made, so there is never
    // more than one. It stands before the early returns, so that the ghost goes in those modes,
    // too.
    farm().removeSlot(GHOST);
    if (mode.is({Mode::MAKE_SLOT})) addTempSlot();
    if (mode.isLoadingFarm() || mode.is({Mode::CHARMBATTLE_INGAME})) return;
    if (mode.is({Mode::DEFAULT})) {
        // Until the owner's data has loaded, visibility, opacity and balloons are all left as they
        // are.
        if (!use<LoadOwnerDataCmd>().hadLoadComplete()) return;
        farm().setSlotVisible(true);
    }
    const bool editsTiles = mode.is({Mode::EDIT_MODE}) && use<EditModeProxy>().isTileMode();
    // The fields are dimmed and take no taps while tiles are edited, while a decoration is being
    // placed and while the plant shop is open.
    setAllCurrentSlotOpacity(!editsTiles && !mode.isPlacingDeco() && !mode.is({Mode::SHOP_PLANT_WINDOW}));
    updateWishes();
}

// The field that is being bought appears on free ground near the middle of the farm.
void CurrentFieldListMediator::addTempSlot() const {
    // On a farm of size 30 the search for a free area of 2 by 2 starts from tile 15, 15.
    const int middle = use<CurrentFarmInfoProxy>()->farmSize / 2;
    const auto* type = use<InputModeProxy>().param<common::FieldType>();
    // Without a parameter the ghost is a gold field; only the cash type makes it a candy field.
    farm().addSlot(GHOST, farm().getEmptyArea({middle, middle}, 2, 2, Lanholm::FARM_PLACE_TYPE_SLOT),
                   type && *type == common::FIELD_TYPE_CASH ? Lanholm::FIELD_CANDY : Lanholm::FIELD_GOLD);
    // Selected at once, so that the new field is in the player's hand.
    use<SelectedObjectProxy>().setSelectedObject(FieldKey{GHOST});
}

void CurrentFieldListMediator::setAllCurrentSlotOpacity(bool full) const {
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) {
        if (const auto slot = farm().getSlot(field.fieldId)) slot->setOpacity(full ? 255 : 128);
        // Touch goes with opacity: a field at half strength takes no taps.
        farm().setPlantTouchable(field.fieldId, full);
    }
}

}
