#pragma once
#include "common/rules/Farms.h" // passTime, used by ListProxy
#include "game/model/ListProxy.h"
#include "game/model/farm/DecoCommands.h"
#include "lanholm/farm/FarmTypes.h"

#include <set>

namespace game {

// The decorations and buildings that stand on the farm on screen.
class CurrentDecoListProxy : public ListProxy<CurrentDecoListProxy, DecoRecord, &DecoRecord::decoId> {
public:
    static constexpr ListNotices NOTICES{"CurrentDecoListProxyUpdate", "_CurrentDecoListProxyUpdateList",
                                         "CurrentDecoListProxyRemoveList"};
    // A decoration without construction time was found unfinished, and has been finished.
    static constexpr Notice<> COMPLETED_AT_ONCE{"DecoListProxy/completedAtOnce"};

    explicit CurrentDecoListProxy(Game& game);

    int getDecoCount(const Id& decoTypeId) const;
    int getHouseNumInFarm() const;
    // False on another player's farm, whatever stands there.
    bool isOwnerDecoPlaced(const Id& decoTypeId) const { return isOwnerDecoCountPlaced(decoTypeId, 1); }
    bool isOwnerDecoCountPlaced(const Id& decoTypeId, int count) const;

    // Valid until the list changes.
    using Decos = std::vector<const DecoRecord*>;
    Decos getWolfDecoList() const { return select(common::ItemCategory::WOLF, true); }
    Decos getTileList() const { return select(common::ItemCategory::TILE, true); }
    Decos getDecoListExceptTile() const { return select(common::ItemCategory::TILE, false); }
    // The decoration with this top tile on the map. While it is dragged, its record has another place.
    const DecoRecord* getDecoByTilePos(Lanholm::TilePosition tile) const;

    // Its construction time is over: a tap completes it.
    bool isReadyToComplete(const DecoRecord& deco) const;
    // Remaining construction time in seconds.
    int getRemainTime(const DecoRecord& deco) const;

    // The decoration so many places after or before this one, round the ends of the list: among the tiles if
    // it is one, else among all others.
    const DecoRecord* getNeighbour(const DecoRecord& deco, int places) const;

    // A command works on it, or its completion is being celebrated.
    bool isLocked(const DecoRecord& deco) const;
    void setLock(const Id& decoId, bool on);
    // Changes the record without waiting for the server, and without a notice.
    void setPlace(const Id& decoId, Lanholm::TilePosition tile, int direction);

private:
    bool isOf(common::ItemCategory category, const DecoRecord& deco) const;
    Decos select(common::ItemCategory category, bool wanted) const;
    void tick();

    std::set<Id> locked_;
};

// The player's own decorations, whichever farm is on screen.
class OwnerDecoListProxy : public ListProxy<OwnerDecoListProxy, DecoRecord, &DecoRecord::decoId> {
public:
    static constexpr ListNotices NOTICES{"OwnerDecoListProxyUpdate", "OwnerDecoListProxyUpdateList",
                                         "OwnerDecoListProxyRemoveList"};

    explicit OwnerDecoListProxy(Game& game);

    int getDecoCount(const Id& decoTypeId) const;

private:
    void tick();
};

}
