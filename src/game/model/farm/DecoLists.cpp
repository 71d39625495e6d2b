/*
 * Keeps decoration records in two lists, one for the farm on screen and one for the player's own
 * farm, which server answers fill and a timer moves on. Both constructors register filters by
 * owner and by position, so one answer can concern either list, both or neither. At each timer
 * step a list advances its records' time and looks for buildings whose construction is over. The
 * list on screen leaves a building that took time for the player to complete, while the player's
 * own list marks it complete by itself.
 */
#include "game/model/farm/DecoLists.h"

#include "common/records/types/Deco.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using common::DecoState;

namespace {

// A -1 in either coordinate is enough to count as off the map.
bool isOnMap(const DecoRecord& deco) { return deco.x != -1 && deco.y != -1; }

int count(const std::list<DecoRecord>& decos, const Id& decoTypeId) {
    return static_cast<int>(std::count_if(
        decos.begin(), decos.end(), [&](const DecoRecord& deco) { return deco.decoTypeId == decoTypeId; }));
}

}

CurrentDecoListProxy::CurrentDecoListProxy(Game& game)
    : ListProxy(game) {
    // Reads the farm's owner when a record is tested, not when the filter is registered, so the
    // filter stays right after a visit to another farm.
    const auto isHere = [this](const DecoRecord& deco) {
        return deco.userId == use<CurrentFarmInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedDecos");
    updateFrom(DispatchResponseCmd::VISIT, "updatedDecos");
    // A decoration without a position was removed from the map.
    removeListFrom("updatedDecos",
                   [isHere](const DecoRecord& deco) { return isHere(deco) && !isOnMap(deco); });
    updateListFrom("updatedDecos",
                   [isHere](const DecoRecord& deco) { return isHere(deco) && isOnMap(deco); });
    removeListFrom("removedDecos", isHere);
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

int CurrentDecoListProxy::getDecoCount(const Id& decoTypeId) const { return count(getList(), decoTypeId); }

// Buildings still under construction count too, as only the category is compared.
int CurrentDecoListProxy::getHouseNumInFarm() const {
    return static_cast<int>(select(common::ItemCategory::HOUSE, true).size());
}

bool CurrentDecoListProxy::isOwnerDecoCountPlaced(const Id& decoTypeId, int count) const {
    return use<CurrentFarmInfoProxy>().isMyFarm() && getDecoCount(decoTypeId) >= count;
}

// A record whose type is unknown belongs to no category. So select() leaves it out when `wanted`
// is true and includes it when `wanted` is false, as in getDecoListExceptTile().
bool CurrentDecoListProxy::isOf(common::ItemCategory category, const DecoRecord& deco) const {
    const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
    return type && type->type == category;
}

CurrentDecoListProxy::Decos CurrentDecoListProxy::select(common::ItemCategory category, bool wanted) const {
    Decos decos;
    for (const DecoRecord& deco : getList())
        if (isOf(category, deco) == wanted) decos.push_back(&deco);
    return decos;
}

const DecoRecord* CurrentDecoListProxy::getDecoByTilePos(Lanholm::TilePosition tile) const {
    for (const DecoRecord& deco : getList())
        if (farm().getDecoPosition(deco.decoId) == tile) return &deco;
    return nullptr;
}

int CurrentDecoListProxy::getRemainTime(const DecoRecord& deco) const {
    const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
    if (!type || deco.state != DecoState::BUILDING) return 0;
    // With a duration of 60 and 45 seconds passed this gives 15; with 70 passed the difference of
    // -10 becomes 0.
    return std::max(type->buildingDuration - deco.passStateUpdatedAt, 0);
}

bool CurrentDecoListProxy::isReadyToComplete(const DecoRecord& deco) const {
    // The state must be tested as well, because getRemainTime() also returns 0 for records that
    // aren't being built.
    return deco.state == DecoState::BUILDING && getRemainTime(deco) == 0;
}

const DecoRecord* CurrentDecoListProxy::getNeighbour(const DecoRecord& deco, int places) const {
    const Decos layer = isOf(common::ItemCategory::TILE, deco) ? getTileList() : getDecoListExceptTile();
    if (layer.empty()) return nullptr;
    const auto count = std::ssize(layer);
    const auto place = std::ranges::find(layer, deco.decoId, &DecoRecord::decoId) - layer.begin();
    // The inner remainder can be negative, so the count is added before the second one. In a layer
    // of 5, one place before index 0 gives -1 % 5 = -1, then (-1 + 5) % 5 = 4, the last. This
    // needs the signed count from std::ssize.
    return *(layer.begin() + ((place + places) % count + count) % count);
}

bool CurrentDecoListProxy::isLocked(const DecoRecord& deco) const {
    // Two independent locks: ids held through setLock(), and the key under which tick() runs its
    // UpdateDecoCmd.
    return locked_.contains(deco.decoId) || use<CommandLauncher>().isLocked(lockKey(deco));
}

void CurrentDecoListProxy::setLock(const Id& decoId, bool on) {
    if (on)
        locked_.insert(decoId);
    else
        locked_.erase(decoId);
}

void CurrentDecoListProxy::setPlace(const Id& decoId, Lanholm::TilePosition tile, int direction) {
    const auto deco = std::ranges::find(records(), decoId, &DecoRecord::decoId);
    if (deco == records().end()) return;
    deco->x = tile.x;
    deco->y = tile.y;
    deco->direction = direction;
}

void CurrentDecoListProxy::tick() {
    // While a game is being played this list's time stands still, since advanceTime() isn't
    // reached.
    if (use<FarmViewProxy>().isGamePlaying()) return;
    // Ids that were ready before the time advances. Comparing with them below limits the notice to
    // buildings that became ready in this step, instead of repeating it at each step.
    std::set<Id> built;
    for (const DecoRecord& deco : getList())
        if (isReadyToComplete(deco)) built.insert(deco.decoId);
    advanceTime();

    std::vector<Id> changed;
    // Copies, so that the commands below don't depend on the list staying unchanged during
    // notify().
    std::vector<DecoRecord> atOnce;
    for (DecoRecord& deco : records()) {
        if (!isReadyToComplete(deco) || isLocked(deco)) continue;
        const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
        // Without construction time there is nothing to wait for, so the record is completed here
        // and the server is told afterwards.
        if (type && type->buildingDuration <= 0) {
            deco.state = DecoState::COMPLETE;
            atOnce.push_back(deco);
        }
        // A building with duration 0 is already in `built`, so it is its new COMPLETE state that
        // gets it announced.
        if (!built.contains(deco.decoId) || deco.state == DecoState::COMPLETE) changed.push_back(deco.decoId);
    }
    notify(changed);
    for (const DecoRecord& deco : atOnce) {
        send(COMPLETED_AT_ONCE);
        // The lock is the key that isLocked() asks for, so the decoration counts as locked while
        // the command holds it.
        runAsyncCmd(UpdateDecoCmd(deco),
                    {.lock = lockKey(deco), .node = farm().getDeco(deco.decoId), .seconds = EffectTime::ETC});
    }
}

OwnerDecoListProxy::OwnerDecoListProxy(Game& game)
    : ListProxy(game) {
    const auto isMine = [this](const DecoRecord& deco) {
        return deco.userId == use<OwnerInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedDecos");
    removeListFrom("updatedDecos",
                   [isMine](const DecoRecord& deco) { return isMine(deco) && !isOnMap(deco); });
    updateListFrom("updatedDecos",
                   [isMine](const DecoRecord& deco) { return isMine(deco) && isOnMap(deco); });
    removeListFrom("removedDecos", isMine);
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

// Unlike the list on screen, this one changes only its own records and sends no command to the
// server.
void OwnerDecoListProxy::tick() {
    advanceTime();
    std::vector<Id> changed;
    for (DecoRecord& deco : records()) {
        const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
        // With a duration of 60, a record at 59 seconds waits and one at 60 is completed.
        if (!type || deco.state != DecoState::BUILDING || deco.passStateUpdatedAt < type->buildingDuration)
            continue;
        // Leaving BUILDING also keeps the next step from announcing the same building again.
        deco.state = DecoState::COMPLETE;
        changed.push_back(deco.decoId);
        if (type->buildingDuration <= 0) send(CurrentDecoListProxy::COMPLETED_AT_ONCE);
    }
    notify(changed);
}

int OwnerDecoListProxy::getDecoCount(const Id& decoTypeId) const { return count(getList(), decoTypeId); }

}
