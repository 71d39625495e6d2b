#pragma once
#include "game/model/pets/PetCommands.h"

namespace game {

// The answer's "isAvailableName" is false when the server refuses the name.
struct RenamePetCmd : PetCmd {
    static constexpr int CANDIES = 3; // unless the pet's `renameFree` is 1
    RenamePetCmd(const PetRecord& pet, const std::string& name)
        : PetCmd("renamePet.php", pet, nullptr, {{"petName", name}}) {}
};
struct FreeRenamePetCmd : PetCmd {
    FreeRenamePetCmd(const PetRecord& pet, const std::string& name)
        : PetCmd("freeRenamePet.php", pet, nullptr, {{"petName", name}}) {}
};

// Into the stock, out of it, and away for good: only at home.
struct StockCmd : PetCmd {
    StockCmd(const char* endpoint, const PetRecord& pet)
        : PetCmd(endpoint, pet, nullptr) {
        canBeSent = onFarmOf(pet.userId);
    }
};
struct StockPetCmd : StockCmd {
    explicit StockPetCmd(const PetRecord& pet)
        : StockCmd("stockPet.php", pet) {}
};
struct TakePetCmd : StockCmd {
    explicit TakePetCmd(const PetRecord& pet)
        : StockCmd("takePet.php", pet) {}
};
struct SellPetCmd : StockCmd {
    explicit SellPetCmd(const PetRecord& pet)
        : StockCmd("sellPet.php", pet) {}
};

}
