/*
 * Decides whether an action's number is taken from the player's pets and whether one pet adds to
 * it. countsForAction expects an id that isComputedAction accepts, since isOfKind does its class
 * arithmetic on other numbers too.
 */
#include "common/rules/Actions.h"

#include "common/records/types/Pet.h"
#include "common/rules/Pets.h"

namespace common {

namespace {

// The actions 229 to 248 stand for the five rarenesses of each of four classes, 249 to 251 for given breeds.
constexpr int FIRST_BY_CLASS = 229, RARENESSES = 5, FIRST_BY_TYPE = 249, LAST = 251;

bool isOfKind(int action, const PetType& type) {
    switch (action) {
    case FIRST_BY_TYPE: return type.id == 100 || type.id == 1;
    case FIRST_BY_TYPE + 1: return type.id == 98;
    case LAST: return type.id == 99;
    }
    // Action 236 gives place 7, which is class 2 (7 / 5 + 1) and rareness 3 (7 % 5 + 1).
    const int place = action - FIRST_BY_CLASS;
    return type.classId == place / RARENESSES + 1 && type.rareness == place % RARENESSES + 1;
}

}

bool isComputedAction(const Id& actionId) {
    return actionId.number() >= FIRST_BY_CLASS && actionId.number() <= LAST;
}

bool countsForAction(const Id& actionId, const PetRecord& pet, const StaticData& data) {
    const PetType* type = data.typeOf(pet);
    return type && !pet.inInventory && pet.sheepartId == 0 &&
           isOfKind(static_cast<int>(actionId.number()), *type) &&
           getPetGradeFromExp(pet.quality, type->maxQuality, type->rareness) == type->rareness;
}

}
