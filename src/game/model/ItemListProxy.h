#pragma once
#include "common/records/Item.h"
#include "game/model/ListProxy.h"

namespace game {

// The player's item counts; money and experience are items too. A fresh gain is left out of the displayed
// count until its flying icon reaches the HUD.
class ItemListProxy : public ListProxy<ItemListProxy, common::ItemRecord, &common::ItemRecord::itemTypeId> {
public:
    // A displayed count has changed.
    static constexpr Notice<> UPDATE_SHOW_VALUE{"ItemListProxyUpdateShowValue"};
    // These items were gained at a map object, from where they fly.
    static constexpr Notice<std::vector<common::ItemRecord>, engine::NodePtr> ITEM_GET{"itemGet_Notice"};

    explicit ItemListProxy(Game& game);

    int64_t getItemNum(const common::Id& itemTypeId) const;
    // Without those in slots that the player doesn't own (any more).
    int64_t getAvailableItemNum(const common::Id& itemTypeId) const;
    std::vector<common::ItemRecord> eatableItem() const;

    // Money, candy and experience as the screen shows them.
    int64_t getShowNum(const common::Id& itemTypeId) const;
    void land(const common::Id& itemTypeId, int64_t num);

private:
    std::optional<common::ItemRecord> salvage(const common::ItemRecord& outdated) const override;
    void take(const std::vector<common::ItemRecord>& changed);

    std::map<common::Id, int64_t> flying_;
};

}
