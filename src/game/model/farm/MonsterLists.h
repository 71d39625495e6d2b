#pragma once
#include "common/records/Monster.h"
#include "game/model/ListProxy.h"

namespace game {

using common::MonsterInstanceInfo;

// The wolves of the farm on screen. Their time runs on NPC farms too.
class CurrentFarmMonsterProxy
    : public ListProxy<CurrentFarmMonsterProxy, MonsterInstanceInfo, &MonsterInstanceInfo::monsterType> {
public:
    static constexpr ListNotices NOTICES{"CurrentFarmMonsterProxyUpdate", "CurrentFarmMonsterProxyUpdateList",
                                         "CurrentFarmMonsterProxyRemoveList"};

    explicit CurrentFarmMonsterProxy(Game& game);

    // The farm's wolf, the first of the list, which taps and popups are about; null without one.
    const MonsterInstanceInfo* getMonsterInfo() const;
    void setMonsterHp(int hp);                                          // of the farm's wolf
    bool checkAlreadyHitMonster(const MonsterInstanceInfo& wolf) const; // by the player

private:
    void tick();
};

// The player's own wolves as the login brought them, a second older with every tick.
class OwnerMonsterProxy : public Module {
public:
    static constexpr Notice<> UPDATE{"OwnerMonsterProxyUpdate"};

    explicit OwnerMonsterProxy(Game& game);

    const std::vector<MonsterInstanceInfo>& getList() const { return wolves_; }

private:
    std::vector<MonsterInstanceInfo> wolves_;
};

}
