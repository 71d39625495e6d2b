/*
 * Brings farms up to date only when they are asked for: fields and pets carry the seconds spent in
 * their state, and the settle functions turn these into the stages that are over. A meal ties a
 * field and a pet together by ids on both records. beginMeal makes the tie and endMeal undoes it,
 * reached from the field by settleField or from the pet by settleMeal. endMeal saves its own copy
 * of the pet, so a pet that was read earlier has to be read again afterwards. The rest lays out
 * new farms, answers for single fields and pets, and counts tiles and room.
 */
#include "server/model/Farm.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "common/rules/Levels.h"
#include "server/model/Deadlines.h"
#include "server/model/Outbox.h"
#include "server/model/Retired.h"

namespace server {

using namespace common;

namespace {

constexpr std::int64_t LAST_RESERVED_ID = 1000; // what stands on neighbours' farms has lower ids

template <class Record> void setHome(Record& record, const Id& owner) {
    record.userId = owner;
    record.farmId = FARM_ID;
}

void moveIn(Call& call, PetRecord& pet, const Id& owner) {
    setHome(pet, owner);
    pet.currentUserId = owner;
    pet.currentFarmId = FARM_ID;
    pet.buyAt = pet.lastFeedCompleteAt = pet.lastBathAt = pet.lastTouchAt = dateText(call.now());
    // A wish that the plan has set is kept; only 0 draws a new one.
    if (pet.wishItem == 0) pet.wishItem = newWish(call, owner);
}

// A visiting pet stays at its field until it is sent home.
void finishMeal(Call& call, PetRecord& pet, const Id& cropTypeId, int passed) {
    // The crop may have left the content since the meal began. The meal then still ends, but adds
    // no wool time.
    const CropType* crop = call.data.cropTypeList.find(cropTypeId);
    completeMeal(pet, crop ? crop->woolTimeAdd : 0);
    // The meal may have ended before anyone looked. If it is found 40 seconds late, the pet has
    // already been without food for 40 seconds, and the date is set back by the same amount.
    pet.passFeedComplete = passed;
    pet.lastFeedCompleteAt = dateText(call.now() - passed);
    pet.state = PetState::IDLE;
    pet.wishItem = newWish(call, pet.userId);
    if (!isAway(pet)) pet.currentFieldId = -1;
    call.save(pet);
}

// A sheep that was hungry and dirty for too long falls ill. Once healed, it can bear that as long again.
void settleHealth(Call& call, PetRecord& pet) {
    const PetType* type = call.data.typeOf(pet);
    const int after = call.settings<FarmSettings>().illnessAfter;
    // Only a grown pet that stands idle outside the inventory can fall ill, so a pet that eats or
    // is ill already is passed over.
    if (!type || isBaby(pet, *type) || pet.state != PetState::IDLE || pet.inInventory) return;
    // The smallest of the three times counts, so hunger, dirt and passIll must all exceed the
    // limit. With a limit of 100 and times of 500, 300 and 160, neglected is 160 and the pet has
    // been ill for 60 seconds.
    const int neglected = std::min({pet.passFeedComplete - pet.lastAddedWoolGrowingTime,
                                    pet.passBath - type->bathInterval, pet.passIll});
    if (neglected <= after) return;
    pet.state = PetState::ILL;
    pet.passIll = neglected - after;
    pet.illStartedAt = dateText(call.now() - pet.passIll);
    call.storage.save(pet.userId, pet);
    tell(call, pet.userId, pet);
}

}

// The plan is taken by value because owner, ids and dates are written into its records before they
// are saved.
void layOut(Call& call, FarmPlan plan, const Id& owner) {
    Storage& storage = call.storage;
    setHome(plan.farm, owner);
    storage.save(owner, plan.farm);

    // The guide that helps a beginner points at pet 0, and at field 0 while nothing is sown.
    bool isFirst = true;
    for (FieldRecord& field : plan.fields) {
        setHome(field, owner);
        // An id of -1 asks for a new one. Only the first field of the plan can become 0; if it
        // brings its own id, no other field gets 0 in its place.
        if (field.fieldId == -1) field.fieldId = isFirst ? 0 : newFieldId(call);
        isFirst = false;
        storage.save(owner, field);
    }
    for (DecoRecord& deco : plan.decos) {
        setHome(deco, owner);
        if (deco.decoId == -1) deco.decoId = newDecoId(call);
        deco.createdAt = deco.stateUpdatedAt = dateText(call.now());
        storage.save(owner, deco);
    }
    for (PetRecord& pet : plan.pets) {
        // Read before moveIn, which overwrites it with the owner. 0 means that the plan names no
        // other farm.
        const Id host = pet.currentUserId; // a plan may put it on another farm
        moveIn(call, pet, owner);
        if (host != 0) pet.currentUserId = host;
        storage.save(owner, pet);
        storage.save(owner, PetCollectionRecord{owner, pet.petTypeId, pet.buyAt});
    }
}

void startFarm(Call& call, FarmPlan plan) {
    plan.user.tutorialDone = true;
    // Saved before layOut, because a pet without a wish gets one there by the level of its owner.
    call.storage.save(call.player, plan.user);
    layOut(call, plan, call.player);
    for (const ItemRecord& item : plan.items) call.items.add(item.itemTypeId, static_cast<int>(item.num));
}

bool isProtected(Call& call, const Id& owner, int NewbieAdvantage::* upTo) {
    return isProtected(call.user(owner).level, upTo, call.data.settings);
}

void settleFarm(Call& call, const Id& owner) {
    // Fields come first: this ends the meals on this farm, so the pets read below are already up
    // to date.
    for (FieldRecord& field : call.storage.all<FieldRecord>(owner)) settleField(call, field);
    // Meals away from home need a second look from the pet's side. The first list has the owner's
    // pets wherever they are, the second adds the guests on this farm.
    for (auto pets : {call.storage.all<PetRecord>(owner), petsOn(call, owner)})
        for (PetRecord& pet : pets)
            if (isAway(pet)) settleMeal(call, pet);
    if (isProtected(call, owner, &NewbieAdvantage::N3)) return;
    // Read again, since the meals settled above have saved changed pets, and illness depends on
    // their state and last meal.
    for (PetRecord& pet : call.storage.all<PetRecord>(owner)) settleHealth(call, pet);
}

void settleField(Call& call, FieldRecord& field) {
    if (field.state != FieldState::READY && isRetired(call.data.cropTypeList, field.cropTypeId)) {
        // The pet must be released while the field still names it and its crop. Clearing alone
        // would leave it eating.
        if (field.state == FieldState::INTERRUPTED) endMeal(call, field);
        clearField(field);
        call.storage.save(field.userId, field);
    }
    // A stage without a duration does not end by itself, so there is nothing to move on.
    if (!stateDuration(field, call.data)) return;
    const int level = call.user(field.userId).level;
    // Asked anew in each round, because the state changes. Ripening and meals may end EARLY
    // seconds ahead, withering may not.
    const auto next = [&] {
        const bool isLoss = field.state == FieldState::BEARED; // it withers
        return nextStage(field, level, call.data, isLoss ? 0 : EARLY);
    };
    while (const auto stage = next()) {
        // Time beyond the end counts for the next stage: 100 seconds in a stage of 60 leave 40. A
        // stage ended early, at 59 of 60, would give -1 and starts the next at 0.
        const int passed = std::max(field.passUpdatedAt - *stateDuration(field, call.data), 0);
        // endMeal sets the state and saves the field itself, and it also has to free the pet.
        if (stage == FieldState::DONE) return endMeal(call, field, passed);
        field.state = *stage;
        field.passUpdatedAt = passed;
        call.storage.save(field.userId, field);
    }
}

bool isRipe(const FieldRecord& field) {
    // In a withered field the counter runs since the withering. With LATE at 30, a crop is still
    // ripe after 30 seconds and lost after 31.
    return field.state == FieldState::BEARED ||
           (field.state == FieldState::WITHERED && !isMissed(field.passUpdatedAt));
}

// The attached ids are left alone, so a meal has to be ended with endMeal before this.
void clearField(FieldRecord& field) {
    field.state = FieldState::READY;
    field.passUpdatedAt = 0;
    field.cropTypeId = -1;
    field.useItemId = 0;
    field.helpFriendUserId = -1;
}

void Shelf<FieldRecord>::addToAnswer(Call& call, FieldRecord field) {
    settleField(call, field);
    call.answer.add("updatedFields", field);
}

void Shelf<PetRecord>::addToAnswer(Call& call, PetRecord pet) {
    settleMeal(call, pet);
    // The lists are chosen after settling, which may have replaced the pet by its stored record.
    call.answer.add(lists(pet).updated, pet);
}

void addCurrentField(Call& call, const Id& owner, const Id& fieldId) {
    auto field = call.storage.find<FieldRecord>(owner, fieldId);
    if (!field) {
        // A removed field is reported by a record that holds just its owner, farm and id.
        FieldRecord sold;
        setHome(sold, owner);
        sold.fieldId = fieldId;
        return call.answer.add("removedFields", sold);
    }
    settleField(call, *field);
    call.answer.add("updatedFields", *field);
    // Looked up after settling: if the meal has just ended, the field names no eater any more.
    if (const auto eater = call.storage.find<PetRecord>(field->attachedUserId, field->attachedPetId))
        call.answer.add("updatedPets", *eater);
}

void addCurrentPet(Call& call, const Id& owner, const Id& petId) {
    auto pet = call.storage.find<PetRecord>(owner, petId);
    // A pet in the inventory or with a sheepart still exists, but does not stand on the map, so it
    // is reported as removed too.
    if (!pet || pet->inInventory || pet->sheepartId != 0) {
        PetRecord gone;
        setHome(gone, owner);
        gone.petId = petId;
        return call.answer.add("removedPets", gone);
    }
    if (const auto field = settleMeal(call, *pet)) call.answer.add("updatedFields", *field);
    call.answer.add("updatedPets", *pet);
}

FieldRecord requestedField(Call& call, const Id& owner) {
    const Id fieldId = call.id("fieldId");
    // Registered before the check below, so that this refusal already carries the news. The ids
    // are captured by value because the function has returned by the time a later refusal uses
    // them.
    call.ifRefused.emplace_back([=](Call& news) { addCurrentField(news, owner, fieldId); });
    auto field = call.storage.find<FieldRecord>(owner, fieldId);
    if (!field || field->farmId != call.id("farmId")) throw Refusal{FIELD_HAS_CHANGED}; // sold
    settleField(call, *field);
    return *field;
}

FieldRecord requestedField(Call& call) {
    if (call.id("userId") != call.player) throw Refusal{NOT_FOUND_FIELD};
    return requestedField(call, call.player);
}

Placement groundOf(Call& call, const Id& owner) {
    Placement ground(call.storage.find<FarmRecord>(owner).value_or(FarmRecord()).farmSize);
    for (const FieldRecord& field : call.storage.all<FieldRecord>(owner))
        ground.put(footprintOf(field), Layer::STANDING);
    for (const DecoRecord& deco : call.storage.all<DecoRecord>(owner))
        if (const DecoType* type = call.data.typeOf(deco))
            ground.put(footprintOf(deco, *type), layerOf(*type));
    return ground;
}

std::vector<PetRecord> petsOn(Call& call, const Id& owner) {
    // A pet is marked with the owner of the farm where it stands, so guests are found and the
    // owner's travelling pets are not. Pets off the map can bear the same mark and are dropped
    // next.
    auto pets = call.storage.marked<PetRecord>(owner.text());
    std::erase_if(pets, [](const PetRecord& pet) { return pet.inInventory || pet.sheepartId != 0; });
    return pets;
}

std::vector<PetRecord> petsAtHome(Call& call, const Id& owner) {
    auto pets = petsOn(call, owner);
    std::erase_if(pets, [&](const PetRecord& pet) { return pet.userId != owner; });
    return pets;
}

int roomOn(Call& call, const Id& owner) {
    // Starts below zero and adds the points of the decorations: 5 pets at home and decorations
    // worth 3 and 4 give 2.
    int room = -static_cast<int>(petsAtHome(call, owner).size());
    for (const DecoRecord& deco : call.storage.all<DecoRecord>(owner)) room += getHappyPoint(deco, call.data);
    return room;
}

PetRecord newPet(Call& call, const PetType& type) {
    PetRecord pet;
    pet.petId = call.storage.nextId("pet", LAST_RESERVED_ID);
    pet.petTypeId = type.id;
    pet.name = type.name;
    moveIn(call, pet, call.player);
    return pet;
}

void sendHome(PetRecord& pet) {
    pet.currentUserId = pet.userId;
    pet.currentFarmId = pet.farmId;
    pet.currentFieldId = -1;
    pet.stealState = PetStealState::NONE;
}

void collect(Call& call, const Id& petTypeId) {
    // Leaving here keeps the date of the first pet of the breed.
    if (call.storage.find<PetCollectionRecord>(call.player, petTypeId)) return;
    call.save(PetCollectionRecord{call.player, petTypeId, dateText(call.now())});
}

Id newFieldId(Call& call) { return call.storage.nextId("field", LAST_RESERVED_ID); }
Id newDecoId(Call& call) { return call.storage.nextId("deco", LAST_RESERVED_ID); }

void beginMeal(Call& call, PetRecord& pet, FieldRecord& field) {
    field.state = FieldState::INTERRUPTED;
    field.passUpdatedAt = 0;
    field.attachedUserId = pet.userId;
    field.attachedFarmId = pet.farmId;
    field.attachedPetId = pet.petId;

    pet.state = PetState::EAT;
    pet.currentUserId = field.userId;
    pet.currentFarmId = field.farmId;
    pet.currentFieldId = field.fieldId;
    pet.lastFeedCrop = field.cropTypeId;
    pet.passFeedStart = 0;
    // Asked only after the field has become INTERRUPTED, so that it is the length of the meal and
    // not of the ripe stage.
    pet.eatDuration = stateDuration(field, call.data).value_or(0);
    pet.lastFeedStartAt = dateText(call.now());
    pet.stealState = PetStealState::NONE;
    call.save(pet);
    call.save(field);
}

std::optional<FieldRecord> settleMeal(Call& call, PetRecord& pet) {
    auto field = call.storage.find<FieldRecord>(pet.currentUserId, pet.currentFieldId);
    if (field) settleField(call, *field);
    if (pet.state != PetState::EAT) return field;
    // settleField may have ended the meal on another copy of the pet, so the caller's is replaced
    // by the stored one. An eating pet must therefore be in storage, and changes to it that were
    // not saved are dropped.
    pet = *call.storage.find<PetRecord>(pet.userId, pet.petId);
    // A neighbour's farm may have been renewed while the pet ate there.
    if (pet.state == PetState::EAT && isAway(pet) && !(field && isEatenBy(*field, pet)))
        finishMeal(call, pet, pet.lastFeedCrop, 0);
    return field;
}

void endMeal(Call& call, FieldRecord& field, int passed) {
    auto pet = call.storage.find<PetRecord>(field.attachedUserId, field.attachedPetId);
    // The pet may be gone or no longer eating. The field is finished all the same.
    if (pet && pet->state == PetState::EAT) finishMeal(call, *pet, field.cropTypeId, passed);
    field.state = FieldState::DONE;
    field.passUpdatedAt = passed;
    field.attachedUserId = field.attachedFarmId = field.attachedPetId = -1;
    call.storage.save(field.userId, field);
}

Id newWish(Call& call, const Id& owner) {
    const int level = call.user(owner).level;
    std::vector<Id> crops;
    for (const CropType& crop : call.data.cropTypeList)
        if (crop.opened && (!crop.lockBy || crop.lockBy->minLevel.value_or(0) <= level))
            crops.push_back(crop.id);
    // Without a suitable crop the wish is a default Id, and random is not asked to choose among
    // none.
    return crops.empty() ? Id() : crops[static_cast<std::size_t>(call.random(crops.size()))];
}

}
