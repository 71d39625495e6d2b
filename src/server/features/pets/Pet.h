#pragma once
#include "common/records/types/Pet.h"
#include "server/model/Farm.h"

namespace server {

// The player's own pet that a command names, with its breed. A refusal tells the game of it.
struct RequestedPet {
    common::PetRecord pet;
    const common::PetType& type;
};
RequestedPet requestedPet(Call& call);

// Refuses when the player's stock has no place for another pet.
void checkRoomInStock(Call& call);

// Removes the stocked pet that the request names and returns it, or refuses if it may not leave.
// `call.data.typeOf` of the returned pet is never null.
common::PetRecord giveAwayStockedPet(Call& call);

}
