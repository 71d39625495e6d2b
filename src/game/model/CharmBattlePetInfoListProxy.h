#pragma once
#include "common/records/CharmBattle.h"
#include "game/lib/Module.h"

namespace game {

// The player's charm-battle record and team.
class CharmBattlePetInfoListProxy : public Module {
public:
    explicit CharmBattlePetInfoListProxy(Game& game);

    // A record without a team leaves the team as it is.
    void update(const common::OwnerCharmBattleInfo& info);

    int getBattlePoint() const { return info_.battlePoint; }
    // The pets in the battle slots, at most three.
    const std::vector<common::Id>& getList() const { return team_; }
    std::optional<int> getBattleSlotNum(const common::Id& petId) const; // from 1

private:
    common::OwnerCharmBattleInfo info_;
    std::vector<common::Id> team_;
};

}
