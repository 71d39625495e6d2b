/*
 * Keeps two lists of decorations in step with the server's answers: those on the farm on screen
 * and those of the player. Both take records from the login, the first also from visits, and later
 * answers update or remove records, filtered by owner and position. A timer advances the
 * construction times of the first list, reports buildings that have just been completed and
 * fetches those that need no time at all.
 */
#include "game/model/DecoLists.h"

#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/OwnerInfoProxy.h"
#include "lanholm/farm/FarmFacade.h"

#include <set>

namespace game {

using common::DecoState;

namespace {

// One coordinate of -1 is enough to be off the map: (0, 5) is on it, (-1, 5) is not.
bool isOnMap(const DecoRecord& deco) { return deco.x != -1 && deco.y != -1; }

int count(const std::list<DecoRecord>& decos, const Id& decoTypeId) {
    return static_cast<int>(std::count_if(
        decos.begin(), decos.end(), [&](const DecoRecord& deco) { return deco.decoTypeId == decoTypeId; }));
}

}

CurrentDecoListProxy::CurrentDecoListProxy(Game& game)
    : ListProxy(game) {
    // Looks up the farm when an answer arrives, not now, so the filter follows the farm on screen.
    const auto isHere = [this](const DecoRecord& deco) {
        return deco.userId == use<CurrentFarmInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedDecos");
    updateFrom(DispatchResponseCmd::VISIT, "updatedDecos");
    // One without a position was removed from the map.
    removeListFrom("updatedDecos",
                   [isHere](const DecoRecord& deco) { return isHere(deco) && !isOnMap(deco); });
    // Reads the same list as above with the opposite filter: a decoration moved to the inventory
    // loses its position and leaves, one with a position is stored.
    updateListFrom("updatedDecos",
                   [isHere](const DecoRecord& deco) { return isHere(deco) && isOnMap(deco); });
    removeListFrom("removedDecos", isHere);
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

int CurrentDecoListProxy::getDecoCount(const Id& decoTypeId) const { return count(getList(), decoTypeId); }

int CurrentDecoListProxy::getHouseNumInFarm() const {
    return static_cast<int>(std::count_if(getList().begin(), getList().end(), [&](const DecoRecord& deco) {
        const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
        return type && type->type == "house";
    }));
}

int CurrentDecoListProxy::getRemainTime(const DecoRecord& deco) const {
    const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
    if (!type || deco.state != DecoState::BUILDING) return 0;
    // With a duration of 600 and 450 seconds passed, 150 remain; after 700 the result stays at 0.
    return std::max(type->buildingDuration - deco.passStateUpdatedAt, 0);
}

bool CurrentDecoListProxy::isBuilt(const DecoRecord& deco) const {
    // The state must be checked too, because getRemainTime() also gives 0 for what isn't under
    // construction.
    return deco.state == DecoState::BUILDING && getRemainTime(deco) == 0;
}

void CurrentDecoListProxy::tick() {
    // Remembers what was built before the time advances, so that a building is reported when a
    // tick completes it and not in each later one. With a duration of 60, the step from 59 to 60
    // seconds puts it into `changed`.
    std::set<Id> built;
    for (const DecoRecord& deco : getList())
        if (isBuilt(deco)) built.insert(deco.decoId);
    advanceTime();

    std::vector<Id> changed;
    std::vector<DecoRecord> atOnce;
    for (const DecoRecord& deco : getList()) {
        if (!isBuilt(deco) || use<CommandLauncher>().isLocked(lockKey(deco))) continue;
        if (!built.contains(deco.decoId)) changed.push_back(deco.decoId);
        const common::DecoType* type = use<EnvironmentData>().typeOf(deco);
        // A type without construction time counts as built from the start, so no tick sees it
        // change. Its state is fetched instead, as often as backoff_ allows.
        if (type && type->buildingDuration <= 0 && backoff_.shouldTry(deco.decoId, use<GameTimer>().now()))
            atOnce.push_back(deco);
    }
    notify(changed);
    // The commands run after the loop and on copies, so a change of the list can't disturb the
    // iteration. The lock is the one tested above, which keeps later ticks from asking again
    // meanwhile.
    for (const DecoRecord& deco : atOnce)
        runAsyncCmd(UpdateDecoCmd(deco),
                    {.lock = lockKey(deco), .node = farm().getDeco(deco.decoId), .seconds = EffectTime::ETC});
}

OwnerDecoListProxy::OwnerDecoListProxy(Game& game)
    : ListProxy(game) {
    // Compares with the player, so changes to other people's decorations during a visit stay out
    // of this list.
    const auto isMine = [this](const DecoRecord& deco) {
        return deco.userId == use<OwnerInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedDecos");
    removeListFrom("updatedDecos",
                   [isMine](const DecoRecord& deco) { return isMine(deco) && !isOnMap(deco); });
    updateListFrom("updatedDecos",
                   [isMine](const DecoRecord& deco) { return isMine(deco) && isOnMap(deco); });
    removeListFrom("removedDecos", isMine);
}

int OwnerDecoListProxy::getDecoCount(const Id& decoTypeId) const { return count(getList(), decoTypeId); }

}
