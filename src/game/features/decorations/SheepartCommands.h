#pragma once
#include "game/model/pets/PetCommands.h"

namespace game {

// Into a building and out of it: only at home.
struct MoveToSheepartCmd : PetCmd {
    MoveToSheepartCmd(const PetRecord& pet, const Id& decoId)
        : PetCmd("moveToSheepart.php", pet, nullptr, {{"decoId", decoId}}) {
        canBeSent = onFarmOf(pet.userId);
    }
};
struct MoveOutSheepartCmd : PetCmd {
    explicit MoveOutSheepartCmd(const PetRecord& pet)
        : PetCmd("moveOutSheepart.php", pet, nullptr) {
        canBeSent = onFarmOf(pet.userId);
    }
};

}
