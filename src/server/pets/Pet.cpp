/*
 * Finds pets for the commands and hands them back. A command begins with askedPet, which checks
 * owner and farm and settles a running meal, then alters the copy it got, and ends with changed,
 * without which nothing is kept.
 */
#include "server/pets/Pet.h"
#include "server/farms/Farm.h"

namespace server {

using namespace common;

std::vector<PetRecord> petsOn(Call& call, const Id& owner) {
    auto pets = call.storage.marked<PetRecord>(owner.text());
    std::erase_if(pets, [](const PetRecord& pet) { return pet.inInventory || pet.sheepartId != 0; });
    return pets;
}

int roomOn(Call& call, const Id& owner) {
    // Starts below zero by the pets already there: 3 pets and decorations worth 2 and 4 leave room
    // for 3. An overfull farm gives a negative number.
    int room = -static_cast<int>(petsOn(call, owner).size());
    for (const DecoRecord& deco : call.storage.all<DecoRecord>(owner)) room += getHappyPoint(deco, call.data);
    return room;
}

AskedPet askedPet(Call& call) {
    const Id petId = call.id("petId");
    auto pet = call.storage.find<PetRecord>(call.player, petId);
    if (!pet || call.id("userId") != call.player || call.id("farmId") != pet->farmId)
        throw Refusal{"not found pet"};
    if (pet->state == PetState::EAT) {
        if (auto field = call.storage.find<FieldRecord>(pet->currentUserId, pet->currentFieldId))
            settleField(call, *field);
        // Settling the field can change the stored pet, so the copy read before it is out of date.
        pet = call.storage.find<PetRecord>(call.player, petId);
    }
    // Stands after the meal is settled, so that a refusal sends the pet's present state.
    call.reload.add("updatedPets", *pet);
    if (pet->inInventory || pet->sheepartId != 0) throw Refusal{"not found pet"};
    const PetType* type = call.data.typeOf(*pet);
    if (!type) throw Refusal{"not found pet type info"};
    return {*pet, *type};
}

void changed(Call& call, const PetRecord& pet) {
    call.storage.save(pet.userId, pet);
    call.answer.add("updatedPets", pet);
}

}
