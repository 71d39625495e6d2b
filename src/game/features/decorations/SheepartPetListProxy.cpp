/*
 * Fills the list of pets in buildings at login, keeps it current from the updates and removals in
 * later responses, and answers queries by building.
 */
#include "game/features/decorations/SheepartPetListProxy.h"

#include <algorithm>

namespace game {

SheepartPetListProxy::SheepartPetListProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "sheepartPets");
    updateListFrom("updatedSheepartPets");
    removeListFrom("removedSheepartPets");
}

// Returns copies, so the result stays valid when the list changes. It is empty for a building
// without pets.
PetRecords SheepartPetListProxy::getListBySheepartId(const Id& decoId) const {
    PetRecords tenants;
    std::ranges::copy_if(getList(), std::back_inserter(tenants),
                         [&](const PetRecord& pet) { return pet.sheepartId == decoId; });
    return tenants;
}

int SheepartPetListProxy::getPetCountBySheepartId(const Id& decoId) const {
    return static_cast<int>(std::ranges::count(getList(), decoId, &PetRecord::sheepartId));
}

}
