#pragma once
#include "game/model/pets/PetCommands.h"

namespace game {

// A pet moves into a building in which pets live, or out of it.
struct MoveToSheepartCmd : PetCmdAtHome {
    MoveToSheepartCmd(const PetRecord& pet, const Id& decoId)
        : PetCmdAtHome("moveToSheepart.php", pet, nullptr, {{"decoId", decoId}}) {}
};
struct MoveOutSheepartCmd : PetCmdAtHome {
    explicit MoveOutSheepartCmd(const PetRecord& pet)
        : PetCmdAtHome("moveOutSheepart.php", pet) {}
};

}
