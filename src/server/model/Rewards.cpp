/*
 * Hands out reward rows one by one, sending each to the item store, the decoration inventory or
 * grantPets according to its attr.
 */
#include "server/model/Rewards.h"

#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "server/model/Farm.h"

namespace server {

using namespace common;

static void grantPets(Call& call, const Id& petTypeId, int num) {
    const PetType* type = call.data.petTypeList.find(petTypeId);
    // An unknown breed grants nothing. Otherwise each sheep is created and saved on its own.
    for (int i = 0; type && i < num; ++i) {
        PetRecord pet = newPet(call, *type);
        // In the stock it needs no room on the farm.
        pet.inInventory = true;
        pet.renameFree = 1;
        call.save(pet);
        collect(call, petTypeId);
    }
}

void grant(Call& call, const std::vector<PriceRow>& rewards) {
    for (const auto& [attr, id, amount] : rewards) {
        if (attr == Attr::ITEM)
            call.items.add(id, amount);
        else if (attr == Attr::DECO)
            call.items.addDeco(id, amount);
        else if (attr == Attr::PET)
            grantPets(call, id, amount);
    }
}

}
