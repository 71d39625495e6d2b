#include "server/pets/Pet.h"
#include "server/farms/Farm.h"

namespace server {

using namespace common;

AskedPet askedPet(Call& call) {
    const Id petId = call.id("petId");
    auto pet = call.storage.find<PetRecord>(call.player, petId);
    if (!pet || call.id("userId") != call.player || call.id("farmId") != pet->farmId)
        throw Refusal{"not found pet"};
    if (pet->state == PetState::EAT) {
        if (auto field = call.storage.find<FieldRecord>(pet->currentUserId, pet->currentFieldId))
            settleField(call, *field);
        pet = call.storage.find<PetRecord>(call.player, petId);
    }
    call.reload.add("updatedPets", *pet);
    if (pet->inInventory || pet->sheepartId != 0) throw Refusal{"not found pet"};
    const PetType* type = call.data.petTypeList.find(pet->petTypeId);
    if (!type) throw Refusal{"not found pet type info"};
    return {*pet, *type};
}

void changed(Call& call, const PetRecord& pet) {
    call.storage.save(pet.userId, pet);
    call.answer.add("updatedPets", pet);
}

}
