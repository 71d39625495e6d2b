/*
 * Derives two smaller lists from the player's items, one for combination recipes and one for craft
 * recipes. A shared template listens to the item list and filters by a flag of the item's type,
 * which is a template argument. A full update replaces the derived list, while a partial one
 * passes on just the changed records. Lookups by type id then need no filtering.
 */
#pragma once
#include "common/records/types/Item.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/ItemListProxy.h"

namespace game {

// The player's items whose type has the flag KIND. One whose count has fallen to 0 stays.
template <class Self, bool common::EtcItemType::* KIND>
class OwnedRecipes : public ListProxy<Self, common::ItemRecord, &common::ItemRecord::itemTypeId> {
public:
    explicit OwnedRecipes(Game& game)
        : OwnedRecipes::ListProxy(game) {
        // The observers keep this reference, so the item list must live as long as they can be
        // called.
        const auto& items = game.use<ItemListProxy>();
        this->observe(ItemListProxy::UPDATE, [this, &items] {
            ItemListProxy::Items all;
            std::ranges::copy_if(items.getList(), std::back_inserter(all),
                                 [this](const auto& item) { return isRecipe(item); });
            this->update(all);
        });
        this->observe(ItemListProxy::UPDATE_LIST, [this, &items](const std::vector<Id>& ids) {
            ItemListProxy::Items changed;
            // An id that is no longer in the item list is skipped, so this path never removes a
            // record here.
            for (const Id& id : ids)
                if (const auto* item = items.find(id); item && isRecipe(*item)) changed.push_back(*item);
            this->updateList(changed);
        });
    }

private:
    bool isRecipe(const common::ItemRecord& item) const {
        // The flag belongs to the type and not to the player's record, so it is looked up by type
        // id. An item of unknown type counts as no recipe.
        const auto* type = this->template use<EnvironmentData>().itemTypeList.find(item.itemTypeId);
        return type && type->*KIND;
    }
};

class OwnerCombinationListProxy
    : public OwnedRecipes<OwnerCombinationListProxy, &common::EtcItemType::isCombination> {
public:
    static constexpr ListNotices NOTICES{"OwnerCombinationListProxyUpdate",
                                         "OwnerCombinationListProxyUpdateList",
                                         "OwnerCombinationListProxyRemoveList"};

    using OwnedRecipes::OwnedRecipes;

    // Null if there is no record. A record alone doesn't mean that the player holds the recipe, so
    // callers must check its count too.
    const common::ItemRecord* getCombinationInfo(const Id& combinationTypeId) const {
        return find(combinationTypeId);
    }
};

class OwnerCraftListProxy : public OwnedRecipes<OwnerCraftListProxy, &common::EtcItemType::isCraft> {
public:
    static constexpr ListNotices NOTICES{"OwnerCraftListProxyUpdate", "OwnerCraftListProxyUpdateList",
                                         "OwnerCraftListProxyRemoveList"};

    using OwnedRecipes::OwnedRecipes;

    // As with getCombinationInfo(), the result may be null or have a count of 0.
    const common::ItemRecord* getCraftInfo(const Id& itemTypeId) const { return find(itemTypeId); }
};

}
