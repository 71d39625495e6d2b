#pragma once
#include "game/model/pets/PetCommands.h"

namespace game {

// Into a building and out of it.
struct MoveToSheepartCmd : PetCmdAtHome {
    MoveToSheepartCmd(const PetRecord& pet, const Id& decoId)
        : PetCmdAtHome("moveToSheepart.php", pet, nullptr, {{"decoId", decoId}}) {}
};
struct MoveOutSheepartCmd : PetCmdAtHome {
    explicit MoveOutSheepartCmd(const PetRecord& pet)
        : PetCmdAtHome("moveOutSheepart.php", pet) {}
};

}
