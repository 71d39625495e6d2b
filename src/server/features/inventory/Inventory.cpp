// The inventory: selling from it, arranging and extending it.
#include "common/Saturate.h"
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "common/rules/Prices.h"
#include "server/core/Feature.h"
#include "server/features/inventory/TempInventory.h"
#include "server/model/PlayerProgress.h"
#include "server/model/Rewards.h"

#include <istream>

namespace server {
namespace {

using namespace common;

// --- Selling

using Price = std::vector<PriceRow>;

// What one piece brings; empty when it can't be sold, or not yet.
template <class Type> Price sellPriceOf(Call& call, const Type* type) {
    // Accepts null, so that callers can pass on the result of a lookup unchecked. A type without a
    // sellCheck has no lock to wait for.
    if (!type || (type->sellCheck && isLock(type->sellCheck->lockBy, call))) return {};
    return type->sellPrice;
}

Price sellPriceOf(Call& call, InvenType invenType, const Id& typeId) {
    // Any inventory but DECO is looked up among the item types, functional items included.
    if (invenType == InvenType::DECO) return sellPriceOf(call, call.data.decoTypeList.find(typeId));
    return sellPriceOf(call, call.data.itemTypeList.find(typeId));
}

// Pays for so many pieces, and returns the gold among the payment.
std::int64_t payOut(Call& call, Price price, int num) {
    std::int64_t gold = 0;
    for (PriceRow& row : price) {
        // Multiplied as a double, so that no integer can overflow before saturate() limits the
        // result. The price is this function's own copy, and its amounts may be changed in place.
        row.amount = saturate(static_cast<double>(row.amount) * num);
        // Adds the limited amount, so the gold reported is what was handed to grant().
        if (row.attr == Attr::ITEM && row.id == ItemType::MONEY) gold += row.amount;
    }
    grant(call, price);
    return gold;
}

void payForSale(Call& call, InvenType invenType, const Id& typeId, int num) {
    const Price price = sellPriceOf(call, invenType, typeId);
    // A count of 0 or less is refused, as it would pay nothing or a negative amount.
    if (price.empty() || num < 1) throw Refusal{ARGUMENT, "nothing that can be sold"};
    payOut(call, price, num);
}

InvenType invenTypeOf(Call& call) { return valueOf<InvenType>(call.text("invenType")); }

// For commands that work on numbered slots. A caller that also serves FUNCTIONAL or TEMP_INVEN has
// to branch off before calling this, or the command is refused.
InvenType slotInventoryOf(Call& call) {
    const InvenType invenType = invenTypeOf(call);
    if (invenType != InvenType::ITEM && invenType != InvenType::DECO)
        throw Refusal{ARGUMENT, "no such inventory"};
    return invenType;
}

// Functional items lie in no slot: "slotIndex" is their type.
void sellFunctionalItem(Call& call, int num) {
    const EtcItemType* type = call.data.itemTypeList.find(call.id("slotIndex"));
    if (!type || !type->isFunctional) throw Refusal{ARGUMENT, "no functional item"};
    call.items.take(type->id, num);
    payForSale(call, InvenType::ITEM, type->id, num);
}

void sellItemFromInventory(Call& call) {
    const int num = call.number("num");
    // Must come before slotInventoryOf, which refuses FUNCTIONAL.
    if (invenTypeOf(call) == InvenType::FUNCTIONAL) return sellFunctionalItem(call, num);
    const auto slot = call.items.findSlot(slotInventoryOf(call), call.number("slotIndex"));
    if (!slot) throw Refusal{NOT_ENOUGH_ITEM};
    call.items.takeFromSlot(*slot, num);
    // The type comes from the slot that was found, not from the command, so the price fits the
    // pieces taken.
    payForSale(call, slot->invenType, slot->itemTypeId, num);
}

void sellDecoFromTempInven(Call& call) {
    takeSetAside(call, call.id("itemTypeId"), call.number("num"));
    payForSale(call, InvenType::DECO, call.id("itemTypeId"), call.number("num"));
}

// sellSlots and sellSetAside sell whole stacks and return the gold. What can't be sold stays.
std::int64_t sellSlots(Call& call, InvenType invenType, const std::vector<Id>& indexes) {
    std::int64_t gold = 0;
    // Goes through the player's stacks rather than the indexes asked for. So an index named twice
    // sells its stack once, and one without a stack is passed over.
    for (const InventoryRecord& listed : call.items.slots(invenType)) {
        if (std::ranges::count(indexes, Id(listed.slotIndex)) == 0) continue;
        const Price price = sellPriceOf(call, invenType, listed.itemTypeId);
        if (price.empty()) continue;
        // Read anew: an earlier sale may have paid into this stack.
        call.items.takeFromSlot(*call.items.findSlot(invenType, listed.slotIndex), listed.num);
        // Pays for as many pieces as were listed at the start and taken just now. Pieces that an
        // earlier sale added to this stack stay in it.
        gold += payOut(call, price, listed.num);
    }
    return gold;
}

std::int64_t sellSetAside(Call& call, const std::vector<Id>& decoTypeIds) {
    std::int64_t gold = 0;
    for (const TempInventoryRecord& entry : call.storage.all<TempInventoryRecord>(call.player)) {
        if (std::ranges::count(decoTypeIds, entry.itemTypeId) == 0) continue;
        const Price price = sellPriceOf(call, InvenType::DECO, entry.itemTypeId);
        if (price.empty()) continue;
        // An entry goes as a whole, so it is removed rather than counted down, and then paid for
        // with its full num.
        call.remove(entry);
        gold += payOut(call, price, entry.num);
    }
    return gold;
}

void selectSellInventory(Call& call) {
    const std::vector<Id> selected = call.ids("invenSlotList");
    // For TEMP_INVEN the selected ids are decoration types, as nothing there has a slot; for the
    // others they are slot indexes. TEMP_INVEN is told apart first because slotInventoryOf would
    // refuse it.
    call.answer.set("totalGold", invenTypeOf(call) == InvenType::TEMP_INVEN
                                     ? sellSetAside(call, selected)
                                     : sellSlots(call, slotInventoryOf(call), selected));
}

// Sells what has waited in the temporary inventory for a week. The game asks when its own count-down has
// ended. What has no price goes into the slots, so nothing is lost.
void getRecmTempInvenList(Call& call) {
    const UserRecord user = call.user(call.player);
    // While time is left nothing is sold, and the user is saved as it was read.
    if (user.remainTempInvenExpireTime > 0) return call.save(user);
    for (const TempInventoryRecord& entry : call.storage.all<TempInventoryRecord>(call.player)) {
        call.remove(entry);
        const Price price = sellPriceOf(call, InvenType::DECO, entry.itemTypeId);
        if (price.empty()) call.items.addDeco(entry.itemTypeId, entry.num);
        // After addDeco the price is empty, so this pays nothing; only entries with a price bring
        // something.
        payOut(call, price, entry.num);
    }
}

// --- Slots

// The game lists stacks as they arrived. It is told to drop them all, so that it takes the new order.
void mergeInventory(Call& call) {
    const InvenType invenType = slotInventoryOf(call);
    // The old stacks are reported before the merge, because afterwards slots() would list the new
    // ones.
    for (const InventoryRecord& slot : call.items.slots(invenType))
        call.answer.add("removedInventories", slot);
    call.items.mergeSlots(invenType);
}

void buyInventorySlot(Call& call) {
    const InvenType invenType = slotInventoryOf(call);
    UserRecord user = call.user(call.player);
    // A reference into the local copy of the user, so that raising it below changes the record
    // that is saved. Which of the two counts it is depends on the inventory.
    int& owned = invenType == InvenType::ITEM ? user.itemInventorySlotNum : user.decoInventorySlotNum;
    // The price follows from the slots owned so far, so it has to be worked out before they are
    // raised.
    const Price price = inventoryPagePrice(call.data.settings.addInvenSlotPrice, invenType, owned);
    // The command must name exactly one page. Its number is only compared: what is added is
    // SLOTS_PER_PAGE.
    if (price.empty() || call.number("num") != SLOTS_PER_PAGE)
        throw Refusal{ARGUMENT, "no such page of slots"};
    call.items.pay(price);
    owned += SLOTS_PER_PAGE;
    call.save(user);
}

// --- Plans and the login

struct InventoryPlan {
    std::vector<TypeCount> storedDecos, setAsideDecos; // [[type, pieces], ..]

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::storedDecos>("storedDecos"),
        member<&R::setAsideDecos>("setAsideDecos"),
    };
};

void prepare(Call& call, const InventoryPlan& plan) {
    // Returns the id itself, so that it can stand inside the calls below. A wrong id stops the
    // plan with an error instead of storing a decoration that has no type.
    const auto known = [&](const Id& id) {
        if (call.data.decoTypeList.find(id)) return id;
        throw std::invalid_argument("plan: there is no decoration " + id.text());
    };
    for (const auto& [id, num] : plan.storedDecos) grant(call, {{Attr::DECO, known(id), num}});
    for (const auto& [id, num] : plan.setAsideDecos) setAside(call, known(id), num);
}

void addItems(Call& call) {
    call.answer.set("updatedItems", call.storage.all<ItemRecord>(call.player));
    auto slots = call.storage.all<InventoryRecord>(call.player);
    // Sorted because the game lists stacks in the order in which they arrive.
    std::ranges::sort(slots, {}, &InventoryRecord::slotIndex);
    call.answer.set("updatedInventories", slots);
    call.answer.set("updatedTempInvens", call.storage.all<TempInventoryRecord>(call.player));
}

// Expects a type and a number, as in "give 12 5". If the number is missing or no number, num is 0
// and the command fails without giving anything.
bool give(Call& call, std::istream& words) {
    std::string itemTypeId;
    int num = 0;
    words >> itemTypeId >> num;
    if (!call.data.itemTypeList.find(itemTypeId) || num <= 0) return false;
    call.items.add(itemTypeId, num);
    return true;
}

constexpr Command COMMANDS[] = {{"give", give}};

constexpr Endpoint ENDPOINTS[] = {
    {"sellItemFromInventory.php", sellItemFromInventory},
    {"sellDecoFromTempInven.php", sellDecoFromTempInven},
    {"selectSellInventory.php", selectSellInventory},
    {"getRecmTempInvenList.php", getRecmTempInvenList},
    {"mergeInventory.php", mergeInventory},
    {"buyInventorySlot.php", buyInventorySlot},
};

}

extern const Feature INVENTORY{.endpoints = ENDPOINTS,
                               .addToLogin = addItems,
                               .plan = planPart<InventoryPlan, prepare>(),
                               .commands = COMMANDS};

}
