// What a player owns.
#include "server/Call.h"

namespace server {
namespace {

using namespace common;

struct ChargeBonus {
    Id bonusTypeId = -1; // none
    template <class R> static constexpr Member MEMBERS[] = {member<&R::bonusTypeId>("bonusTypeId")};
};

// Fills the answer with what is stored for the calling player. ITEMS has no endpoints, so this
// function is all that the feature brings.
void addItems(Call& call) {
    call.answer.set("updatedItems", call.storage.all<ItemRecord>(call.player));
    auto slots = call.storage.all<InventoryRecord>(call.player);
    // The game gets the inventories by ascending slot, whatever order the storage returns.
    std::ranges::sort(slots, {}, &InventoryRecord::slotIndex);
    call.answer.set("updatedInventories", slots);
    call.answer.set("updatedTempInvens", call.storage.all<TempInventoryRecord>(call.player));
    call.answer.set("updatedChargeBonus", ChargeBonus());
    call.answer.set("isAlreadyChargedUser", false);
}

}

extern const Feature ITEMS;
const Feature ITEMS{{}, addItems};

}
