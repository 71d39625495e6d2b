/*
 * Ties the pet commands to their addresses and bundles them with what pets add to a login and to a
 * visit. Both take the pets standing on a farm from petsOn, while a login also sorts the player's
 * own pets by where they are.
 */
#include "server/pets/Care.h"
#include "server/pets/Meals.h"
#include "server/pets/Pet.h"

namespace server {
namespace {

using namespace common;

void addToLogin(Call& call) {
    for (const PetRecord& pet : call.storage.all<PetRecord>(call.player)) {
        // The inventory is asked first, so a pet in it goes to the stock even if it has a
        // sheepartId.
        if (pet.inInventory)
            call.answer.add("ownerStockPets", pet);
        else
            call.answer.add(pet.sheepartId == 0 ? "ownerPets" : "sheepartPets", pet);
    }
    call.answer.set("cityPets", petsOn(call, call.player));
    call.answer.set("updatedPetCollection", call.storage.all<PetCollectionRecord>(call.player));
}

void addToVisit(Call& call, const Id& owner) { call.answer.set("updatedPets", petsOn(call, owner)); }

constexpr Endpoint ENDPOINTS[] = {
    {"touchPet.php", touchPet, "actorUserId"},
    {"bathPet.php", bathPet},
    {"jjujjuPet.php", jjujjuPet, "actorUserId"},
    {"healPet.php", healPet, "healUserId"},
    {"harvestWool.php", harvestWool},
    {"feedItem.php", feedItem},
    {"feedPet.php", feedPet},
    {"getPet.php", getPet, ""},
    {"useMagicToEat.php", useMagicToEat},
};

}

// A const at namespace level is private to its source file unless it was declared extern first.
extern const Feature PETS;
const Feature PETS{ENDPOINTS, addToLogin, addToVisit};

}
