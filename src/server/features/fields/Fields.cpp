// Fields: bought, planted, harvested, moved and sold.
#include "common/records/types/Crop.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Settings.h"
#include "common/rules/Levels.h"
#include "common/rules/Prices.h"
#include "common/rules/Traps.h"
#include "server/core/Feature.h"
#include "server/model/Farm.h"
#include "server/model/PlayerProgress.h"

namespace server {
namespace {

using namespace common;

// Restarts the stage's clock together with the state, so that a crop that grew for 300 seconds
// doesn't begin its next stage with 300 already counted. Only the record in hand changes: the
// caller has to save it.
void enter(FieldRecord& field, FieldState state) {
    field.state = state;
    field.passUpdatedAt = 0;
}

// The price of the next field of this kind; refuses at the limit.
PriceRow priceOfNext(Call& call, int fieldTypeId) {
    const Settings& settings = call.data.settings;
    // Counts fields of the asked kind only, so each kind has its own limit and its own price
    // steps. With 3 gold fields and 2 others, the next gold field is priced with held = 3.
    const auto held = static_cast<int>(std::ranges::count(call.storage.all<FieldRecord>(call.player),
                                                          fieldTypeId, &FieldRecord::fieldTypeId));
    if (held >= fieldLimit(fieldTypeId, call.user(call.player).level, settings))
        throw Refusal{ARGUMENT, "all fields of this level are bought"};
    return {Attr::ITEM, fieldTypeId == FIELD_TYPE_GOLD ? ItemType::MONEY : ItemType::CASH,
            fieldPrice(fieldTypeId, held, settings)};
}

// The game asks when a stage of a field is over by its own clock, on any farm. Nobody is told of an error
// because the field has been sold: they have done nothing.
void getField(Call& call) { addCurrentField(call, call.id("userId"), call.id("fieldId")); }

void buyField(Call& call) {
    // Stands before the first line that can refuse, so that it covers them all.
    call.tellCountIfRefused(ItemType::MONEY);
    FieldRecord field;
    field.userId = call.player;
    field.farmId = FARM_ID;
    // Any number but that of the gold kind becomes a cash field, so no unknown kind reaches the
    // price rules or the storage.
    field.fieldTypeId = call.number("fieldTypeId") == FIELD_TYPE_GOLD ? FIELD_TYPE_GOLD : FIELD_TYPE_CASH;
    field.x = call.number("x");
    field.y = call.number("y");
    const PriceRow price = priceOfNext(call, field.fieldTypeId);
    if (!groundOf(call, call.player).isFree(footprintOf(field), Layer::STANDING))
        throw Refusal{CANNOT_MOVE_FIELD};
    // Paid only after the limit and the ground have been checked, so neither of them can refuse a
    // field that is already paid for.
    call.items.pay({price});
    field.fieldId = newFieldId(call);
    call.save(field);
}

// Lets an INTERRUPTED field pass only if the attached user is the player. Moving and selling
// refuse that case afterwards with errors of their own.
void checkNoThief(const Call& call, const FieldRecord& field) {
    if (field.state == FieldState::INTERRUPTED && field.attachedUserId != call.player)
        throw Refusal{THIEF_IS_EATING};
}

void moveField(Call& call) {
    FieldRecord field = requestedField(call);
    checkNoThief(call, field);
    Placement ground = groundOf(call, call.player);
    // Frees the old place first, or a move by one cell would collide with the field itself. It has
    // to happen before x and y are overwritten, as the footprint is taken from them.
    ground.remove(footprintOf(field), Layer::STANDING);
    field.x = call.number("x");
    field.y = call.number("y");
    // An INTERRUPTED field that got past checkNoThief has the player attached to it. It stays
    // where it is, even if the new ground is free.
    if (field.state == FieldState::INTERRUPTED || !ground.isFree(footprintOf(field), Layer::STANDING))
        throw Refusal{CANNOT_MOVE_FIELD};
    call.save(field);
}

void sellField(Call& call) {
    const FieldRecord field = requestedField(call);
    checkNoThief(call, field);
    if (field.state == FieldState::INTERRUPTED) throw Refusal{CANNOT_SELL_FIELD};
    // The price depends on the kind of field alone. A crop that still stands there goes with the
    // record and brings nothing.
    call.items.add(ItemType::MONEY, fieldSellPrice(field.fieldTypeId, call.data.settings));
    call.remove(field);
}

void plantCrop(Call& call) {
    FieldRecord field = requestedField(call);
    const CropType* crop = call.data.cropTypeList.find(call.id("cropTypeId"));
    if (!crop) throw Refusal{NOT_FOUND_FIELD_META_DATA};
    if (field.state != FieldState::READY || !crop->opened || isLock(crop->lockBy, call))
        throw Refusal{ARGUMENT, "the field isn't empty, or the crop is locked"};
    call.items.pay(crop->buyPrice);
    // GROW starts with a clock of 0, from which useMagicToCrop later works out how much growing is
    // left.
    enter(field, FieldState::GROW);
    field.cropTypeId = crop->id;
    call.save(field);
}

void harvestCrop(Call& call) {
    FieldRecord field = requestedField(call);
    const CropType* crop = call.data.cropOn(field);
    // Comes before the test for ripeness, so that a player whose field is being robbed hears of
    // the thief and not just that the field has changed.
    checkNoThief(call, field);
    if (!isRipe(field) || !crop) throw Refusal{FIELD_HAS_CHANGED};
    call.items.add(crop->dropItem.harvest);
    clearField(field);
    call.save(field);
}

// Whether the crop has ripened while the player made up their mind. Then they learn of it, and keep their
// candy and the crop.
bool hasRipened(Call& call, const FieldRecord& field) {
    // Set in both cases, and the callers return at once when it is true, before they charge
    // anything. The field in the answer shows the game the ripe crop.
    call.didNothing = field.state == FieldState::BEARED;
    if (call.didNothing) call.answer.add("updatedFields", field);
    return call.didNothing;
}

void clearCrop(Call& call) {
    FieldRecord field = requestedField(call);
    if (hasRipened(call, field)) return;
    // Only a crop that still grows costs something to clear; a WITHERED or DONE one goes for free.
    // BEARED was dealt with above, and the remaining states are refused.
    if (field.state == FieldState::GROW)
        call.items.take(ItemType::CASH, call.data.settings.fieldClearPrice);
    else if (field.state != FieldState::WITHERED && field.state != FieldState::DONE)
        throw Refusal{FIELD_HAS_CHANGED};
    clearField(field);
    call.save(field);
}

// Ripens what grows, and revives what has withered.
void useMagicToCrop(Call& call) {
    FieldRecord field = requestedField(call);
    if (hasRipened(call, field)) return;
    const CropType* crop = call.data.cropOn(field);
    const bool isGrowing = field.state == FieldState::GROW;
    if (!crop || (!isGrowing && field.state != FieldState::WITHERED)) throw Refusal{FIELD_HAS_CHANGED};
    // A growing crop is charged for the time that is left: with a growDuration of 600 and 450
    // passed, rest is 150. A withered one is charged for the full 600, as its clock no longer
    // measures growth. This must be read before enter() sets the clock to 0.
    const int rest = crop->growDuration - (isGrowing ? field.passUpdatedAt : 0);
    call.items.take(ItemType::CASH, getRequireMagicNum(rest));
    enter(field, FieldState::BEARED);
    call.save(field);
}

// Lays a trap against thieves.
void useFunctionalItem(Call& call) {
    FieldRecord field = requestedField(call);
    const Id trap = call.id("itemTypeId");
    // A useItemId above 0 means that something is laid there already, so a field holds one trap at
    // a time.
    if (trapOf(trap, call.data) == Trap::NONE || field.fieldTypeId != FIELD_TYPE_GOLD ||
        field.useItemId.number() > 0)
        throw Refusal{ARGUMENT, "no trap can be laid there"};
    if (field.state != FieldState::GROW && field.state != FieldState::BEARED)
        throw Refusal{FIELD_HAS_CHANGED};
    call.items.take(trap, 1);
    // The state and its clock are left alone, so a trap doesn't delay the crop. Nor does enter()
    // touch useItemId: the trap outlasts a ripening by magic.
    field.useItemId = trap;
    call.save(field);
}

void addToVisit(Call& call, const Id& owner) {
    call.answer.set("updatedFields", call.storage.all<FieldRecord>(owner));
}
// At login the player is the owner, so the same full list serves both cases.
void addToLogin(Call& call) { addToVisit(call, call.player); }

constexpr Endpoint ENDPOINTS[] = {
    {"getField.php", getField, ""},
    {"buyField.php", buyField},
    {"moveField.php", moveField},
    {"sellField.php", sellField},
    {"plantCrop.php", plantCrop},
    {"useFunctionalItem.php", useFunctionalItem},
    {"harvestCrop.php", harvestCrop, "actorUserId"},
    {"clearCrop.php", clearCrop, "actorUserId"},
    {"useMagicToCrop.php", useMagicToCrop, "actorUserId"},
};

}

extern const Feature FIELDS{.endpoints = ENDPOINTS, .addToLogin = addToLogin, .addToVisit = addToVisit};

}
