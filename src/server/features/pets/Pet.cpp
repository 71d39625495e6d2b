/*
 * Finds the pet that a command names and brings its meal up to date before the command judges it.
 */
#include "server/features/pets/Pet.h"

#include "common/records/types/Pet.h"

namespace server {

using namespace common;

RequestedPet requestedPet(Call& call) {
    const Id petId = call.id("petId");
    // Registered before the first check, so that each refusal below can tell the game how the pet
    // stands.
    call.ifRefused.emplace_back([=](Call& news) { addCurrentPet(news, news.player, petId); });
    auto pet = call.storage.find<PetRecord>(call.player, petId);
    if (!pet || call.id("userId") != call.player || call.id("farmId") != pet->farmId)
        throw Refusal{NOT_FOUND_PET};
    settleMeal(call, *pet);
    if (pet->inInventory || pet->sheepartId != 0) throw Refusal{NOT_FOUND_PET};
    const PetType* type = call.data.typeOf(*pet);
    if (!type) throw Refusal{NOT_FOUND_PET_TYPE_INFO};
    return {*pet, *type};
}

}
