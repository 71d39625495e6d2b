/*
 * Answers questions about one pet from its record, its type and the present farm, player and
 * requests. Small yes-or-no tests are the base, and getWishCommand builds on them to choose a
 * single wish by whose pet it is and which farm is on screen. When a type isn't in the data, the
 * tests that need it say false and the grades are 0. Nothing here changes the pet, so callers have
 * to store a wish themselves.
 */
#include "game/model/pets/PetRules.h"

#include "common/records/types/Pet.h"
#include "common/records/types/Shop.h"
#include "common/rules/Pets.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/TouchRequest.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

using common::PetState;
using common::PetStealState;
using common::PetType;
using Wish = PetWishType;

const PetType* PetRules::typeOf(const PetRecord& pet) const { return use<EnvironmentData>().typeOf(pet); }

bool PetRules::isMyPet(const PetRecord& pet) const { return pet.userId == use<OwnerInfoProxy>()->userId; }

bool PetRules::isInMyFarm(const PetRecord& pet) const {
    return std::ranges::any_of(use<OwnerFarmListInfoProxy>().getList(), [&](const common::FarmRecord& own) {
        return own.farmId == pet.currentFarmId && own.userId == pet.currentUserId;
    });
}

// This compares the pet's owner with the user whose farm is on screen; where the pet itself stands
// plays no part.
bool PetRules::isOwnerCity(const PetRecord& pet) const {
    return pet.userId == use<CurrentFarmInfoProxy>()->userId;
}

bool PetRules::isBaby(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    return type && common::isBaby(pet, *type);
}

bool PetRules::isHungry(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    return type && common::isHungry(pet, *type);
}

bool PetRules::isDirty(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    return type && common::isDirty(pet, *type);
}

bool PetRules::isAngry(const PetRecord& pet) const { return use<TouchRequest>().isAsking(pet); }

bool PetRules::isReadyToCut(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    return type && common::isReadyToCut(pet, *type, use<EnvironmentData>());
}

bool PetRules::checkReadyToSteal(const PetRecord& pet) const {
    if (pet.inInventory || isBaby(pet) || !isMyPet(pet) || !isInMyFarm(pet)) return false;
    // As in wishAtHome, touching and shearing come before hunger, but dirt doesn't hold a sheep
    // back here.
    return pet.state == PetState::IDLE && !isAngry(pet) && !isReadyToCut(pet) && isHungry(pet);
}

bool PetRules::isFavourite(const common::Id& cropTypeId) {
    static const common::Id HEART_CLOVER = 11;
    return cropTypeId == HEART_CLOVER;
}

bool PetRules::eatsFavourite(const PetRecord& pet) {
    return pet.state == PetState::EAT && isFavourite(pet.lastFeedCrop);
}

// The type is tested first because wishOfHost relies on it. Another player's pet is then judged by
// whether the screen shows the player's farm. The player's own pet gets MAGIC while it eats,
// RETURN while somebody else's farm is on screen, and otherwise what wishAtHome finds.
PetWishType PetRules::getWishCommand(const PetRecord& pet) const {
    if (!typeOf(pet)) return Wish::NONE;
    const bool eats = pet.state == PetState::EAT;
    if (!isMyPet(pet)) return use<CurrentFarmInfoProxy>().isMyFarm() ? wishOfGuest(pet) : wishOfHost(pet);
    if (eats) return Wish::MAGIC;
    return isOwnerCity(pet) ? wishAtHome(pet) : Wish::RETURN;
}

// Another player's pet on the player's farm came to eat.
PetWishType PetRules::wishOfGuest(const PetRecord& pet) const {
    // A guest that isn't eating gets RETURN whatever its stealState; the lines below sort out just
    // those at a meal.
    if (pet.state != PetState::EAT) return Wish::RETURN;
    if (pet.stealState == PetStealState::ALLOWED) return Wish::NONE;
    return pet.stealState == PetStealState::REPORTED ? Wish::ALERT : Wish::KICK;
}

// On a visited farm the player can feed lambs, wash sheep and report thieves.
PetWishType PetRules::wishOfHost(const PetRecord& pet) const {
    // getWishCommand has already turned away pets without a type, so the pointer isn't null here.
    const PetType& type = *typeOf(pet);
    if (pet.state == PetState::EAT && !isOwnerCity(pet)) {
        const bool isKnown =
            pet.stealState == PetStealState::REPORTED || pet.stealState == PetStealState::ALLOWED;
        return isKnown ? Wish::NONE : Wish::ALERT;
    }
    // With a maxGrowPoint of 10, a visitor can still feed a lamb at 8, since 9 < 10, but not one
    // at 9.
    if (isBaby(pet)) {
        // Only the owner can give the last milk, which makes a lamb a sheep.
        const bool wants = !awaitsThanks(pet) && pet.state != PetState::ILL && isHungry(pet) &&
                           pet.growPoint + 1 < type.maxGrowPoint;
        return wants ? Wish::JJUJJU : Wish::NONE;
    }
    return pet.state != PetState::EAT && isDirty(pet) && isOwnerCity(pet) ? Wish::BATH : Wish::NONE;
}

// The first match wins, so the order of the tests is the order of urgency. A dirty sheep with ripe
// wool asks for BATH, and for HARVEST once it is clean. Lambs have left before the touch test.
PetWishType PetRules::wishAtHome(const PetRecord& pet) const {
    if (isBaby(pet) && awaitsThanks(pet)) return Wish::HELP;
    if (needsHealing(pet)) return Wish::HEAL;
    if (pet.helpFriendUserId != -1) return Wish::HELP;
    if (isBaby(pet)) return isHungry(pet) ? Wish::JJUJJU : Wish::NONE;
    if (isAngry(pet)) return Wish::TOUCH;
    if (isDirty(pet)) return Wish::BATH;
    if (isReadyToCut(pet)) return Wish::HARVEST;
    return isHungry(pet) ? Wish::FEED : Wish::NONE;
}

// A friend has fed this lamb, and its owner hasn't seen that yet.
bool PetRules::awaitsThanks(const PetRecord& lamb) const {
    return use<CurrentUserRequestListProxy>().hasRequest(lamb.userId, common::RequestType::jjujju(lamb));
}

// HELP, FEED and MAGIC fall to the default together with NONE, and so would a new wish until it
// gets a case.
Lanholm::PetIcon PetRules::getWishIconType(PetWishType wish) {
    switch (wish) {
    case Wish::HEAL: return Lanholm::PET_EFFECT_ICON_HEAL;
    case Wish::JJUJJU: return Lanholm::PET_EFFECT_ICON_JJUJJU;
    case Wish::TOUCH: return Lanholm::PET_EFFECT_ICON_TOUCH;
    case Wish::BATH: return Lanholm::PET_EFFECT_ICON_BATH;
    case Wish::HARVEST: return Lanholm::PET_EFFECT_ICON_HARVEST;
    case Wish::RETURN: return Lanholm::PET_EFFECT_ICON_HOME;
    case Wish::KICK: return Lanholm::PET_EFFECT_ICON_KICK;
    case Wish::ALERT: return Lanholm::PET_EFFECT_ICON_ALERT;
    default: return Lanholm::PET_EFFECT_ICON_NONE;
    }
}

Lanholm::PetGrowState PetRules::getPetGrowState(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    if (!type || !common::isBaby(pet, *type)) return Lanholm::PET_GROW_STATE_ADULT;
    // The cast keeps the fraction, which whole numbers would cut to 0. With a maxGrowPoint of 8,
    // points up to 2 are BABY1, 3 and 4 are BABY2, and from 5 on it is BABY3.
    const double grown = pet.growPoint / double(type->maxGrowPoint);
    if (grown <= 0.25) return Lanholm::PET_GROW_STATE_BABY1;
    return grown <= 0.5 ? Lanholm::PET_GROW_STATE_BABY2 : Lanholm::PET_GROW_STATE_BABY3;
}

const char* PetRules::getPetGrowStateText(const PetRecord& pet) const {
    const Lanholm::PetGrowState state = getPetGrowState(pet);
    // Adults leave before the box list is searched, so a type in that list reads as a box only
    // until the pet has grown up.
    if (state == Lanholm::PET_GROW_STATE_ADULT) return "pet";
    if (use<EnvironmentData>().mysteryBoxTypeList.find(pet.petTypeId)) return "box";
    if (state == Lanholm::PET_GROW_STATE_BABY1) return "pet_baby1";
    return state == Lanholm::PET_GROW_STATE_BABY2 ? "pet_baby2" : "pet_baby3";
}

bool PetRules::isFullQuality(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    return type && getStars(pet) == type->rareness;
}

// The scale here is 5 for every type, whereas getStars passes the type's rareness, so one pet can
// have two different numbers.
int PetRules::getPetGrade(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    return type ? common::getPetGradeFromExp(pet.quality, type->maxQuality, 5) : 0;
}

double PetRules::getSellingPriceRatio(int grade) {
    constexpr double RATIOS[] = {0.1, 0.3, 0.6, 1, 1.25, 1.5};
    // Clamping keeps the index within the six ratios: a grade of -1 gives 0.1 and one of 9 gives
    // 1.5.
    return RATIOS[std::clamp(grade, 0, 5)];
}

int PetRules::getStars(const PetRecord& pet) const {
    const PetType* type = typeOf(pet);
    return type ? common::getPetGradeFromExp(pet.quality, type->maxQuality, type->rareness) : 0;
}

}
