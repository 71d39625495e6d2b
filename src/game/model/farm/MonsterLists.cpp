#include "game/model/farm/MonsterLists.h"

#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

CurrentFarmMonsterProxy::CurrentFarmMonsterProxy(Game& game)
    : ListProxy(game) {
    const auto isHere = [this](const MonsterInstanceInfo& wolf) {
        const auto& host = use<CurrentUserInfoProxy>();
        return wolf.userId == host->userId && wolf.farmId == host->farmId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "updatedMonsters");
    updateFrom(DispatchResponseCmd::VISIT, "updatedMonsters");
    updateListFrom("updatedMonsters", isHere);
    removeListFrom("removedMonsters", isHere); // the news may be of a farm that the player has left
    observe(GameTimer::PROXY_TIMER, [this](int) { tick(); });
}

// At home the server settles how a raid ends (WolfSettlement). On a friend's farm the wolf just leaves when
// its time is up.
void CurrentFarmMonsterProxy::tick() {
    advanceTime();
    const auto& host = use<CurrentUserInfoProxy>();
    if (use<CurrentFarmInfoProxy>().isMyFarm() || host.isNpc()) return;
    std::vector<Id> gone;
    for (MonsterInstanceInfo& wolf : records()) {
        if (!wolf.isAtLarge() || wolf.secondsLeft() > 0) continue;
        wolf.state = common::MonsterState::DONE;
        gone.push_back(wolf.monsterType);
    }
    notify(gone);
}

const MonsterInstanceInfo* CurrentFarmMonsterProxy::getMonsterInfo() const {
    return getList().empty() ? nullptr : &getList().front();
}

void CurrentFarmMonsterProxy::setMonsterHp(int hp) {
    if (!records().empty()) records().front().hp = hp;
}

bool CurrentFarmMonsterProxy::checkAlreadyHitMonster(const MonsterInstanceInfo& wolf) const {
    return wolf.wasHitBy(use<OwnerInfoProxy>()->userId);
}

OwnerMonsterProxy::OwnerMonsterProxy(Game& game)
    : Module(game) {
    use<DispatchResponseCmd>().on(DispatchResponseCmd::LOGIN, "updatedMonsters",
                                  [this](const Answer& wolves) {
                                      wolves_ = wolves.as<std::vector<MonsterInstanceInfo>>();
                                      send(UPDATE);
                                  });
    observe(GameTimer::PROXY_TIMER, [this](int) {
        for (MonsterInstanceInfo& wolf : wolves_) passTime(wolf, 1);
    });
}

}
