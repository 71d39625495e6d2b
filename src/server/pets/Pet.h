#pragma once
#include "server/Call.h"

namespace server {

// The player's own pet that a command names, with its breed. A refusal from here on sends it back as it was.
struct AskedPet {
    common::PetRecord pet;
    const common::PetType& type;
};
AskedPet askedPet(Call& call);

// The pets that stand on a farm, guests too.
std::vector<common::PetRecord> petsOn(Call& call, const Id& owner);
// How many more would find a place there.
int roomOn(Call& call, const Id& owner);

// Keeps the changed pet and puts it into the answer.
void changed(Call& call, const common::PetRecord& pet);

}
