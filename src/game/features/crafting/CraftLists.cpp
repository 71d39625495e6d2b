/*
 * Keeps two lists current from the game's responses: the number of slots for a recipe, and the
 * crafts that fill them. Both are loaded at login and changed by later responses, and the craft
 * list also advances on a timer and sends a notice when a craft ends. The slot queries join the
 * two lists: they walk slot numbers from 1 up to the recipe's count and look up the craft in each.
 * When the app goes to the background, unfinished crafts become local notifications if the player
 * has the option on.
 */
#include "game/features/crafting/CraftLists.h"

#include "common/records/types/Item.h"
#include "game/features/crafting/OwnedRecipes.h"
#include "game/features/options/LocalPushNotificationProxy.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/NativeNotices.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/LockConditions.h"
#include "game/model/screen/OptionProxy.h"

namespace game {

using common::CraftSlotNumInfo;

CraftSlotNumProxy::CraftSlotNumProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "updatedCraftSlotData");
    // A new slot count can also arrive inside a changed item, so these are searched too. Items
    // without that part are skipped.
    use<DispatchResponseCmd>().on(DispatchResponseCmd::CHANGES, "updatedItems", [this](const Answer& items) {
        for (const Answer& item : items.records())
            if (const Answer added = item["addedCraftSlotNumData"])
                updateList({added.as<CraftSlotNumInfo>()});
    });
    updateListFrom("updatedCraftSlotData");
    use<DispatchResponseCmd>().on(DispatchResponseCmd::CHANGES, "removedCraftSlotData",
                                  [this](const Answer& gone) {
                                      for (const Answer& entry : gone.records())
                                          removeList({{entry.get<Id>("itemTypeId")}});
                                  });
}

int CraftSlotNumProxy::getSlotNum(const Id& craftId) const {
    const CraftSlotNumInfo* slots = find(craftId);
    // The cap also bounds the loops below, which run from slot 1 to this number. With 0 they don't
    // run at all.
    return slots ? std::min(slots->num, common::MOST_CRAFT_SLOTS) : 0;
}

CraftingSlotListProxy::CraftingSlotListProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "updatedCraftSlots");
    updateListFrom("updatedCraftSlots");
    removeListFrom("removedCraftSlots");
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
    observe(NativeNotices::APPLICATION_ENTER_BACKGROUND, [this] {
        if (use<OptionProxy>()->craftNotificationEnable)
            use<LocalPushNotificationProxy>().addPushList(getPushList());
    });
}

void CraftingSlotListProxy::tick() {
    const auto running = [this] {
        return std::ranges::count_if(getList(),
                                     [](const auto& craft) { return craft.remainingCompleteAt > 0; });
    };
    // Compares the number of running crafts before and after the time moves on. If 3 were running
    // and 1 still is, the notice goes out twice.
    const auto before = running();
    advanceTime();
    for (auto ended = before - running(); ended > 0; --ended) send(CRAFT_COMPLETE);
}

std::optional<int> CraftingSlotListProxy::getAvailableCraftingSlotIndex(const Id& craftId) const {
    // With 3 slots and crafts in 1 and 3, this returns 2. The result is empty if every slot is
    // taken or the recipe has none.
    for (int slot = 1; slot <= use<CraftSlotNumProxy>().getSlotNum(craftId); ++slot)
        if (!getCraftInfoBySlotIndex(craftId, slot)) return slot;
    return {};
}

std::vector<int> CraftingSlotListProxy::timesLeft(const Id& craftId) const {
    std::vector<int> times;
    for (int slot = 1; slot <= use<CraftSlotNumProxy>().getSlotNum(craftId); ++slot)
        if (const auto* craft = getCraftInfoBySlotIndex(craftId, slot))
            times.push_back(craft->remainingCompleteAt);
    return times;
}

bool CraftingSlotListProxy::isCompleteCraftingSlot(const Id& craftId) const {
    // Below 0 means complete and above 0 means in the making, so a craft at exactly 0 is neither.
    return std::ranges::any_of(timesLeft(craftId), [](int left) { return left < 0; });
}

bool CraftingSlotListProxy::isMakingSlot(const Id& craftId) const {
    return std::ranges::any_of(timesLeft(craftId), [](int left) { return left > 0; });
}

std::vector<LocalPushEntry> CraftingSlotListProxy::getPushList() const {
    std::vector<LocalPushEntry> pushes;
    for (const CraftingSlotInfo& craft : getList()) {
        // A craft whose recipe is unknown has no name to show, and one below 0 is already
        // complete, so neither gets a notification.
        const auto* recipe = use<CraftTypeInfoListProxy>().getCraftInfo(craft.craftId);
        if (recipe && craft.remainingCompleteAt >= 0)
            pushes.push_back({craft.remainingCompleteAt,
                              use<LocalizeManager>().getString("PUSH_MAKED_CRAFT", recipe->name),
                              "craftComplete" + craft.craftId.text()});
    }
    return pushes;
}

bool isUsableRecipe(Game& game, const common::EtcItemType& recipe) {
    const common::ItemRecord* owned =
        recipe.isCraft ? game.use<OwnerCraftListProxy>().getCraftInfo(recipe.id)
                       : game.use<OwnerCombinationListProxy>().getCombinationInfo(recipe.id);
    // The count must be checked as well, because the owned lists keep a record after its count
    // falls to 0.
    return owned && owned->num > 0 && !game.use<LockConditions>().isLock(recipe.lockBy);
}

}
