#pragma once
#include "game/lib/Module.h"
#include "game/model/PetInstanceInfo.h"

namespace common {
struct PetType;
}

namespace game {

// Derives a pet's state and wish, as this player sees them. A pet of an unknown breed needs nothing.
class PetRules : public Module {
public:
    using Module::Module;

    bool isMyPet(const PetRecord& pet) const;
    bool isOwnerCity(const PetRecord& pet) const; // its owner's farm is on screen

    bool isBaby(const PetRecord& pet) const;
    bool isHungry(const PetRecord& pet) const;
    bool isDirty(const PetRecord& pet) const;
    bool isAngry(const PetRecord& pet) const; // asks to be touched
    bool isReadyToCut(const PetRecord& pet) const;
    static bool likesMeal(const PetRecord& pet); // eats its favourite crop

    PetWishType getWishCommand(const PetRecord& pet) const;
    // A wish for food shows the food instead.
    static Lanholm::PetIcon getWishIconType(PetWishType wish);

    Lanholm::PetGrowState getPetGrowState(const PetRecord& pet) const;
    int getPetGrade(const PetRecord& pet) const; // stars

private:
    const common::PetType* typeOf(const PetRecord& pet) const;
    PetWishType wishOfGuest(const PetRecord& pet) const;
    PetWishType wishOfHost(const PetRecord& pet) const;
    PetWishType wishAtHome(const PetRecord& pet) const;
};

}
