#pragma once
#include "common/records/Item.h"
#include "common/records/Pet.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

using common::PetRecord;

// A pet's key, in every list and on the map.
inline Lanholm::PetKey makePetId(const PetRecord& pet) { return {pet.userId, pet.farmId, pet.petId}; }

// The one thing that a pet asks for right now.
enum class PetWishType { NONE, HEAL, HELP, JJUJJU, TOUCH, BATH, HARVEST, FEED, MAGIC, RETURN, KICK, ALERT };

// A pet of the farm on screen, or one of the player's on any farm.
struct PetInstanceInfo : PetRecord {
    PetWishType wish = PetWishType::NONE; // as its balloon shows it
};

}
