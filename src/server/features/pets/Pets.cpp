// The lists of pets in the answers of a login and of a visit.
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"

namespace server {
namespace {

using namespace common;

void addToLogin(Call& call) {
    // Set before the loop, so that a list without pets still stands in the answer, as an empty
    // one.
    for (const char* list : {"ownerPets", "ownerStockPets", "sheepartPets"}) call.answer.setEmpty(list);
    for (const PetRecord& pet : call.storage.all<PetRecord>(call.player)) {
        // Stock is asked first, then the building. A pet that is away on another farm still goes
        // to ownerPets, because currentUserId plays no part here.
        if (pet.inInventory)
            call.answer.add("ownerStockPets", pet);
        else
            call.answer.add(pet.sheepartId == 0 ? "ownerPets" : "sheepartPets", pet);
    }
    call.answer.set("cityPets", petsOn(call, call.player));
    call.answer.set("updatedPetCollection", call.storage.all<PetCollectionRecord>(call.player));
}

void addToVisit(Call& call, const Id& owner) { call.answer.set("updatedPets", petsOn(call, owner)); }

}

extern const Feature PETS{
    .load = loadSettings<FarmSettings>, .addToLogin = addToLogin, .addToVisit = addToVisit};

}
