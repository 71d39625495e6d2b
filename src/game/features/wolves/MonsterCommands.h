#pragma once
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/farm/MonsterLists.h"

namespace game {

inline std::string lockKey(const MonsterInstanceInfo& wolf) {
    return "monster_" + wolf.userId.text() + "_" + wolf.monsterType.text();
}

struct AttackCmd : BaseLanholmApiCmd {
    AttackCmd(const char* endpoint, const MonsterInstanceInfo& wolf, int weapon)
        : BaseLanholmApiCmd(endpoint, {{"targetUserId", wolf.userId},
                                       {"targetFarmId", wolf.farmId},
                                       {"monsterType", wolf.monsterType},
                                       {"actorId", PLAYER},
                                       {"item", weapon}}) {}
};
struct AttackMonsterCmd : AttackCmd {
    AttackMonsterCmd(const MonsterInstanceInfo& wolf, int weapon)
        : AttackCmd("attackMonster.php", wolf, weapon) {}
};
// The wolf of an NPC farm exists only in the player's game: the server just pays the reward.
struct AttackMonsterInNpcFarmCmd : AttackCmd {
    AttackMonsterInNpcFarmCmd(const MonsterInstanceInfo& wolf, int weapon)
        : AttackCmd("AttackMonsterInNpcFarm.php", wolf, weapon) {
        appliesAtOnce = true;
    }
};

// The owner has a wolf settled that was driven away or whose time is up.
struct RemoveMonsterCmd : BaseLanholmApiCmd {
    explicit RemoveMonsterCmd(const MonsterInstanceInfo& wolf)
        : BaseLanholmApiCmd(
              "removeMonster.php",
              {{"userId", PLAYER}, {"farmId", wolf.farmId}, {"monsterType", wolf.monsterType}}) {}
};

}
