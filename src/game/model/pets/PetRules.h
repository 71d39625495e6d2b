#pragma once
#include "common/records/types/Pet.h"
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// Derives a pet's state and wish, as this player sees them. A pet of an unknown breed needs nothing.
class PetRules : public Module {
public:
    using Module::Module;

    bool isMyPet(const PetRecord& pet) const;
    bool isInMyFarm(const PetRecord& pet) const;  // it stands on a farm of the player
    bool isOwnerCity(const PetRecord& pet) const; // its owner's farm is on screen

    bool isBaby(const PetRecord& pet) const;
    static bool isIll(const PetRecord& pet) { return pet.state == common::PetState::ILL; }
    static bool isScolded(const PetRecord& pet) { return pet.state == common::PetState::SCOLDED; }
    static bool needsHealing(const PetRecord& pet) { return isIll(pet) || isScolded(pet); }
    bool isHungry(const PetRecord& pet) const;
    bool isDirty(const PetRecord& pet) const;
    bool isAngry(const PetRecord& pet) const; // asks to be touched
    bool isReadyToCut(const PetRecord& pet) const;
    bool checkReadyToSteal(const PetRecord& pet) const;
    static bool isFavourite(const common::Id& cropTypeId); // of every sheep
    static bool eatsFavourite(const PetRecord& pet);       // on a field, at this moment

    PetWishType getWishCommand(const PetRecord& pet) const;
    // None for food: the balloon shows the crop itself.
    static Lanholm::PetIcon getWishIconType(PetWishType wish);

    Lanholm::PetGrowState getPetGrowState(const PetRecord& pet) const;
    const char* getPetGrowStateText(const PetRecord& pet) const; // the thumbnail's kind: "pet", "box" ..

    int getStars(const PetRecord& pet) const; // up to its breed's rareness
    bool isFullQuality(const PetRecord& pet) const;
    int getPetGrade(const PetRecord& pet) const; // 0 to 5 for every breed
    static double getSellingPriceRatio(int grade);

private:
    const common::PetType* typeOf(const PetRecord& pet) const;
    bool awaitsThanks(const PetRecord& lamb) const;
    PetWishType wishOfGuest(const PetRecord& pet) const;
    PetWishType wishOfHost(const PetRecord& pet) const;
    PetWishType wishAtHome(const PetRecord& pet) const;
};

}
