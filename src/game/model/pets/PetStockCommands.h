#pragma once
#include "game/model/pets/PetCommands.h"

namespace game {

// The answer's "isAvailableName" is false when the server refuses the name.
struct RenamePetCmd : PetCmd {
    RenamePetCmd(const PetRecord& pet, const std::string& name)
        : PetCmd("renamePet.php", pet, nullptr, {{"petName", name}}) {}
};
struct FreeRenamePetCmd : PetCmd {
    FreeRenamePetCmd(const PetRecord& pet, const std::string& name)
        : PetCmd("freeRenamePet.php", pet, nullptr, {{"petName", name}}) {}
};

// Into the stock, out of it, and away for good.
struct StockPetCmd : PetCmdAtHome {
    explicit StockPetCmd(const PetRecord& pet)
        : PetCmdAtHome("stockPet.php", pet) {}
};
struct TakePetCmd : PetCmdAtHome {
    explicit TakePetCmd(const PetRecord& pet)
        : PetCmdAtHome("takePet.php", pet) {}
};
struct SellPetCmd : PetCmdAtHome {
    explicit SellPetCmd(const PetRecord& pet)
        : PetCmdAtHome("sellPet.php", pet) {}
};

}
