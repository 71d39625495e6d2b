#pragma once
#include "common/records/Item.h"
#include "game/model/ListProxy.h"

namespace game {

// The temporary inventory: decorations that the server set aside for lack of slots, one entry a type. When
// its time is over, the server is asked what has become of them.
class TempInvenListProxy : public ListProxy<TempInvenListProxy, common::TempInventoryRecord,
                                            &common::TempInventoryRecord::itemTypeId> {
public:
    static constexpr ListNotices NOTICES{"TempInvenListProxyUpdate", "TempInvenListProxyUpdateList",
                                         "TempInvenListProxyRemoveList"};

    explicit TempInvenListProxy(Game& game);

    void updateTempInvenList(const std::vector<common::TempInventoryRecord>& changed) { updateList(changed); }

    const std::list<common::TempInventoryRecord>& getInfoList() const { return getList(); }
    int getListNum() const { return static_cast<int>(getListN()); }
    const common::TempInventoryRecord* getTempInven(const Id& decoTypeId) const { return find(decoTypeId); }

private:
    void onExpired() const;
};

}
