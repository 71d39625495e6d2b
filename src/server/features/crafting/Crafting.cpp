// Recipes and craft slots.
#include "common/records/Craft.h"
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "common/rules/Prices.h"
#include "server/core/Feature.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"
#include "server/model/PlayerProgress.h"

namespace server {

// There is one record for each occupied slot, so the key joins recipe and slot: recipe "7" in slot
// 2 becomes "7_2". No record means that the slot is free.
template <> struct Shelf<common::CraftingSlotInfo> {
    static constexpr std::string_view KIND = "craft";
    static Id key(const common::CraftingSlotInfo& craft) {
        return craft.craftId.text() + "_" + std::to_string(craft.slotIndex);
    }
    static ChangeLists lists(const common::CraftingSlotInfo&) {
        return {"updatedCraftSlots", "removedCraftSlots"};
    }
};

template <> struct Shelf<common::CraftSlotNumInfo> {
    static constexpr std::string_view KIND = "craftSlots";
    static Id key(const common::CraftSlotNumInfo& slots) { return slots.craftId; }
    static ChangeLists lists(const common::CraftSlotNumInfo&) { return {"updatedCraftSlotData"}; }
};

namespace {

using namespace common;

const EtcItemType& requestedRecipe(Call& call) {
    const EtcItemType* recipe = call.data.itemTypeList.find(call.id("craftId"));
    // The callers use changeTo without testing it, which this check allows. As handOut comes
    // through here too, a product can be fetched only while the player still has the recipe.
    if (!recipe || !recipe->isCraft || !recipe->changeTo || call.items.num(recipe->id) <= 0)
        throw Refusal{ARGUMENT, "the player has no such recipe"};
    return *recipe;
}

// A recipe comes with one slot.
CraftSlotNumInfo slotsOf(Call& call, const Id& craftId) {
    // The default isn't stored; a record appears only when addCraftSlot saves one.
    return call.storage.find<CraftSlotNumInfo>(call.player, craftId).value_or(CraftSlotNumInfo{craftId, 1});
}

std::optional<CraftingSlotInfo> requestedCraft(Call& call) {
    // Builds the key with the function that saving uses, so that both name the same record.
    return call.storage.find<CraftingSlotInfo>(
        call.player, Shelf<CraftingSlotInfo>::key({call.id("craftId"), call.number("slotIndex")}));
}

void checkRoomForProduct(Call& call, const EtcItemType& recipe) {
    if (!call.items.hasRoomFor(InvenType::ITEM, recipe.changeTo->id, recipe.changeTo->num))
        throw Refusal{NOT_ENOUGH_INVENTORY_SLOT};
}

void startCraft(Call& call) {
    const EtcItemType& recipe = requestedRecipe(call);
    const int slot = call.number("slotIndex");
    // Slots count from 1. With two slots, 1 and 2 are accepted, 0 and 3 are refused.
    if (isLock(recipe.lockBy, call) || slot < 1 || slot > slotsOf(call, recipe.id).num ||
        requestedCraft(call))
        throw Refusal{ARGUMENT, "the recipe is locked, or the slot isn't free"};
    for (const TypeCount& material : recipe.materials) call.items.take(material.id, material.num);
    // Checked after the materials are taken, since they may free the very slot that the product
    // needs. handOut checks again, because the inventory can fill up while the craft is running.
    checkRoomForProduct(call, recipe);
    call.save(CraftingSlotInfo{recipe.id, slot, recipe.craftDuration});
}

void handOut(Call& call, bool forCandy) {
    const EtcItemType& recipe = requestedRecipe(call);
    const auto craft = requestedCraft(call);
    // Only the free way has to wait for the end; for candy the remaining time is paid for below.
    if (!craft || (!forCandy && !isDue(craft->remainingCompleteAt)))
        throw Refusal{ARGUMENT, "no finished product there"};
    checkRoomForProduct(call, recipe);
    if (forCandy) call.items.take(ItemType::CASH, getRequireMagicNum(craft->remainingCompleteAt));
    call.items.add(recipe.changeTo->id, recipe.changeTo->num);
    // Removing the record is what frees the slot for the next startCraft.
    call.remove(*craft);
}
void finishCraft(Call& call) { handOut(call, false); }
void skipCraft(Call& call) { handOut(call, true); }

void addCraftSlot(Call& call) {
    CraftSlotNumInfo slots = slotsOf(call, requestedRecipe(call).id);
    ++slots.num;
    // The request has to name the slot that it buys. With two slots only 3 is accepted, and the
    // same request sent twice is refused the second time, as 4 would be next. So a repeated
    // request doesn't pay for another slot.
    if (slots.num > MOST_CRAFT_SLOTS || call.number("slotIndex") != slots.num)
        throw Refusal{ARGUMENT, "not the next slot"};
    call.items.take(ItemType::CASH, priceOfCraftSlot(slots.num));
    call.save(slots);
}

// The game learns of a recipe's slots together with the recipe.
void addSlotsOf(Call& call, const std::vector<ItemRecord>& items) {
    // Items whose type isn't in the item list are skipped, like those that aren't recipes.
    for (const ItemRecord& item : items)
        if (const EtcItemType* type = call.data.itemTypeList.find(item.itemTypeId); type && type->isCraft)
            call.answer.add("updatedCraftSlotData", slotsOf(call, item.itemTypeId));
}

void addToLogin(Call& call) {
    call.answer.set("updatedCraftSlots", call.storage.all<CraftingSlotInfo>(call.player));
    // Gives the answer the list even if the player has no recipe and addSlotsOf adds nothing.
    call.answer.setEmpty("updatedCraftSlotData");
    addSlotsOf(call, call.storage.all<ItemRecord>(call.player));
}

// Covers each way of getting a recipe, whichever endpoint gave it, since it goes by the items that
// the request changed.
void afterRequest(Call& call, std::string_view) { addSlotsOf(call, call.items.changedItems()); }

constexpr Endpoint ENDPOINTS[] = {
    {"startCraft.php", startCraft},
    {"finishCraft.php", finishCraft},
    {"skipCraft.php", skipCraft},
    {"addCraftSlot.php", addCraftSlot},
};

}

extern const Feature CRAFTING{.endpoints = ENDPOINTS, .addToLogin = addToLogin, .afterRequest = afterRequest};

}
