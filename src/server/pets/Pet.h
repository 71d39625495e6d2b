#pragma once
#include "server/Call.h"

namespace server {

/// The player's own pet that a command names, with its breed. A refusal from here on sends it back as it was.
struct AskedPet {
    common::PetRecord pet;
    const common::PetType& type;
};
AskedPet askedPet(Call& call);

/// Keeps the changed pet and puts it into the answer.
void changed(Call& call, const common::PetRecord& pet);

}
