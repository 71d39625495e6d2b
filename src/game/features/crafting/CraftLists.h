#pragma once
#include "common/records/Craft.h"
#include "common/records/types/Item.h"
#include "game/lib/LocalPushEntry.h"
#include "game/model/ListProxy.h"

namespace game {

using common::CraftingSlotInfo;

inline std::pair<Id, int> craftKey(const CraftingSlotInfo& craft) { return {craft.craftId, craft.slotIndex}; }

// How many slots the player has for each recipe.
class CraftSlotNumProxy
    : public ListProxy<CraftSlotNumProxy, common::CraftSlotNumInfo, &common::CraftSlotNumInfo::craftId> {
public:
    static constexpr ListNotices NOTICES{"CraftSlotNumProxyUpdate", "CraftSlotNumProxyUpdateList",
                                         "CraftSlotNumProxyMRemoveList"};

    explicit CraftSlotNumProxy(Game& game);

    int getSlotNum(const Id& craftId) const; // none without a record
};

// The crafts in progress.
class CraftingSlotListProxy : public ListProxy<CraftingSlotListProxy, CraftingSlotInfo, craftKey> {
public:
    static constexpr ListNotices NOTICES{"CraftingSlotListProxyUpdate", "CraftingSlotListProxyUpdateList",
                                         "CraftingSlotListProxyMRemoveList"};
    static constexpr Notice<> CRAFT_COMPLETE{"cratComplete"};

    explicit CraftingSlotListProxy(Game& game);

    const CraftingSlotInfo* getCraftInfoBySlotIndex(const Id& craftId, int slotIndex) const {
        return find({craftId, slotIndex});
    }
    // These three look only at the slots that the player has.
    std::optional<int> getAvailableCraftingSlotIndex(const Id& craftId) const; // the lowest
    bool isCompleteCraftingSlot(const Id& craftId) const;
    bool isMakingSlot(const Id& craftId) const;
    std::vector<LocalPushEntry> getPushList() const;

private:
    std::vector<int> timesLeft(const Id& craftId) const;
    void tick();
};

// Recipes are items: one can be used while the player holds it and it is not locked.
bool isUsableRecipe(Game& game, const common::EtcItemType& recipe);

}
