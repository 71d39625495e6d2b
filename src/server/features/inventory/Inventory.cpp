// Items and inventory slots.
#include "server/core/Feature.h"
#include "server/model/Rewards.h"

namespace server {
namespace {

using namespace common;

struct ChargeBonus {
    Id bonusTypeId = -1; // none
    template <class R> static constexpr Member MEMBERS[] = {member<&R::bonusTypeId>("bonusTypeId")};
};

struct InventoryPlan {
    std::vector<TypeCount> storedDecos; // [[type, pieces], ..]
    template <class R> static constexpr Member MEMBERS[] = {member<&R::storedDecos>("storedDecos")};
};

void prepare(Call& call, const InventoryPlan& plan) {
    for (const auto& [id, num] : plan.storedDecos) {
        if (!call.data.decoTypeList.find(id))
            throw std::invalid_argument("plan: there is no decoration " + id.text());
        grant(call, {{"deco", id, num}});
    }
}

void addItems(Call& call) {
    call.answer.set("updatedItems", call.storage.all<ItemRecord>(call.player));
    auto slots = call.storage.all<InventoryRecord>(call.player);
    std::ranges::sort(slots, {}, &InventoryRecord::slotIndex);
    call.answer.set("updatedInventories", slots);
    call.answer.set("updatedTempInvens", call.storage.all<TempInventoryRecord>(call.player));
    call.answer.set("updatedChargeBonus", ChargeBonus());
    call.answer.set("isAlreadyChargedUser", false);
}

}

extern const Feature INVENTORY{.addToLogin = addItems, .plan = planPart<InventoryPlan, prepare>()};

}
