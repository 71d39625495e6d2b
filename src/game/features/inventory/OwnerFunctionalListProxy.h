#pragma once
#include "common/records/Item.h"
#include "game/lib/Module.h"

#include <map>
#include <set>

namespace game {

// The player's traps and stickers, picked from the item counts. The count of a time trap is its seconds of
// use, and falls here with every tick.
class OwnerFunctionalListProxy : public Module {
public:
    using Items = std::vector<common::ItemRecord>;

    static constexpr Notice<> UPDATE{"OwnerFunctionaListProxyUpdate"};
    static constexpr Notice<Items> UPDATE_LIST{"OwnerFunctionaListProxyUpdateList"};

    explicit OwnerFunctionalListProxy(Game& game);

    const common::ItemRecord* getFunctionalInfo(const common::Id& itemTypeId) const;
    const std::map<common::Id, common::ItemRecord>& getFunctionalList() const { return items_; }
    Items getList() const; // by item type

private:
    void update();
    void updateList(const std::vector<common::Id>& changedTypes);
    void OwnerFunctionalListTimerCallback(int seconds);

    std::map<common::Id, common::ItemRecord> items_;
    std::set<common::Id> updatedSinceLoad_; // types whose count falls only here, not in ItemListProxy
};

}
