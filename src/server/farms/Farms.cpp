// What stands on farms, and the clock of their fields.
#include "server/farms/Farm.h"

namespace server {
namespace {

using namespace common;

/// The game asks when a stage of a field is over by its own clock.
void getField(Call& call) {
    auto field = call.storage.find<FieldRecord>(call.id("userId"), call.id("fieldId"));
    if (!field || field->farmId != call.id("farmId")) throw Refusal{"not found field"};
    const Id eaterOwner = field->attachedUserId, eater = field->attachedPetId;
    settleField(call, *field);
    call.answer.add("updatedFields", *field);
    if (field->state != FieldState::DONE) return;
    if (const auto pet = call.storage.find<PetRecord>(eaterOwner, eater))
        call.answer.add("updatedPets", *pet);
}

void addFarm(Call& call, const Id& owner) {
    settleFarm(call, owner);
    call.answer.set("updatedFields", call.storage.all<FieldRecord>(owner));
    auto decos = call.storage.all<DecoRecord>(owner);
    std::erase_if(decos, [](const DecoRecord& deco) { return deco.inInventory; });
    call.answer.set("updatedDecos", decos);
}

constexpr Endpoint ENDPOINTS[] = {
    {"getField.php", getField, ""},
};

}

extern const Feature FARMS;
const Feature FARMS{ENDPOINTS, [](Call& call) { addFarm(call, call.player); }, addFarm};

}
