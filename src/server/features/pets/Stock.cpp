// Renaming pets, the stock, and selling from it.
#include "common/letters.h"
#include "common/records/types/Pet.h"
#include "common/rules/Prices.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/features/pets/Pet.h"
#include "server/model/BattleTeam.h"
#include "server/model/PlayerProgress.h"
#include "server/model/Requests.h"
#include "server/model/Rewards.h"

namespace server {
namespace {

using namespace common;

// The pet that the request names, wherever it is.
PetRecord ownPet(Call& call) {
    const Id petId = call.id("petId");
    call.ifRefused.emplace_back([=](Call& news) { addCurrentPet(news, news.player, petId); });
    // Settling comes before the read, because it may change the stored pets, and a record read
    // earlier would write old values back when saved.
    settleFarm(call, call.player);
    const auto pet = call.storage.find<PetRecord>(call.player, petId);
    if (!pet) throw Refusal{NOT_FOUND_PET};
    return *pet;
}

PetRecord stockedPet(Call& call) {
    const PetRecord pet = ownPet(call);
    if (!pet.inInventory) throw Refusal{NOT_FOUND_PET};
    return pet;
}

// Pets in buildings count on neither side: of 6 pets with 2 in stock and 1 in a building, this
// gives 2 for the stock and 3 for the rest, including those away on other farms.
std::ptrdiff_t countPets(Call& call, bool inStock) {
    return std::ranges::count_if(call.storage.all<PetRecord>(call.player), [=](const PetRecord& pet) {
        return pet.inInventory == inStock && pet.sheepartId == 0;
    });
}

// An "ok" answer changes nothing and costs nothing when the name is refused, or is the one that the pet has.
void rename(Call& call, PetRecord pet, std::size_t letters) {
    const std::string name = call.text("petName");
    const bool isAvailable = isAvailableName(call, name, letters);
    call.answer.set("isAvailableName", isAvailable);
    call.didNothing = !isAvailable || name == pet.name;
    if (call.didNothing) return;
    // Payment comes before the new name is saved, so that a refused payment leaves the pet with
    // its old one.
    if (pet.renameFree != 1) call.items.take(ItemType::CASH, RENAME_CANDIES);
    pet.name = name;
    pet.renameFree = 0;
    call.save(pet);
}

void renamePet(Call& call) { rename(call, ownPet(call), LONGEST_NAME); }

void freeRenamePet(Call& call) {
    const PetRecord pet = ownPet(call);
    // Without this check rename would charge candies for a name that was asked for as free.
    if (pet.renameFree != 1) throw Refusal{ARGUMENT, "the free new name has been used"};
    rename(call, pet, LONGEST_FREE_NAME);
}

void stockPet(Call& call) {
    PetRecord pet = ownPet(call);
    if (pet.inInventory || pet.sheepartId != 0 || pet.currentUserId != call.player)
        throw Refusal{NOT_FOUND_PET};
    if (pet.state == PetState::EAT) throw Refusal{PET_IS_EATING};
    // The pet is still counted at home here, so a count of 1 means that it is the last.
    if (petsAtHome(call, call.player).size() <= 1) throw Refusal{LAST_PET};
    checkRoomInStock(call);
    call.answer.add("removedPets", pet);
    pet.inInventory = true;
    call.save(pet);
}

void takePet(Call& call) {
    PetRecord pet = stockedPet(call);
    if (roomOn(call, call.player) < 1) throw Refusal{OVER_POPULATION};
    call.answer.add("removedStockPets", pet);
    pet.inInventory = false;
    pet.passIll = 0; // nobody neglected it there
    call.save(pet);
}

// The pet is gone before the price is granted. Its breed can be read without a test, as
// giveAwayStockedPet refuses a pet that has none.
void sellPet(Call& call) { grant(call, call.data.typeOf(giveAwayStockedPet(call))->sellPrice); }

constexpr Endpoint ENDPOINTS[] = {
    {"renamePet.php", renamePet}, {"freeRenamePet.php", freeRenamePet},
    {"stockPet.php", stockPet},   {"takePet.php", takePet},
    {"sellPet.php", sellPet},
};

}

// With 10 places, the tenth pet still gets in and the eleventh is refused.
void checkRoomInStock(Call& call) {
    if (countPets(call, true) >= call.user(call.player).petInvenNum) throw Refusal{NO_INVENTORY_CAPACITY};
}

PetRecord giveAwayStockedPet(Call& call) {
    const PetRecord pet = stockedPet(call);
    const PetType* type = call.data.typeOf(pet);
    if (!type || isInBattleTeam(call, pet.petId) ||
        (type->sellCheck && isLock(type->sellCheck->lockBy, call)))
        throw Refusal{CANNOT_SELL_PET};
    // The pet to be given away lies in stock and isn't counted, so one other outside is enough,
    // even if it is away. Pets in buildings don't help.
    if (countPets(call, false) < 1) throw Refusal{LAST_PET};
    call.remove(pet);
    dropRequests(call, call.player, RequestType::jjujju(pet)); // nobody can give thanks for its milk now
    return pet;
}

extern const Feature PET_STOCK{.endpoints = ENDPOINTS};

}
