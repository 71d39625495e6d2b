#pragma once
#include "game/features/battle/Battle.h"
#include "game/features/battle/CharmBattlePetView.h"

#include <map>

namespace game {

// The pets of both teams on the stage: who attacks, and who is hit.
class CharmBattlePet : public Module {
public:
    using Module::Module;
    using Then = std::function<void()>;
    struct Attack {
        Then onFire; // the missiles leave
        Then onHit;  // the first missile lands
    };

    void update(std::vector<common::CharmBattleInGamePet> pets) { records_ = std::move(pets); }
    const std::vector<common::CharmBattleInGamePet>& getSortList() const { return records_; }
    std::map<int, CharmBattlePetView>& getList() { return views_; } // by place

    void updatePet(); // the pets enter the stage
    // One pet of the team attacks two of the other.
    void drawPet(BattleTeam attackers, const Attack& attack);
    void finishDrawPet(BattleTeam winTeam, const Then& done);
    bool isPlayAnimation() const;
    void removePet() { views_.clear(); }

private:
    std::vector<CharmBattlePetView*> membersOf(BattleTeam team);
    std::array<CharmBattlePetView*, 2> getTargetPosition(BattleTeam attackers);
    void shootMissaile(CharmBattlePetView& attacker, const Attack& attack);

    std::vector<common::CharmBattleInGamePet> records_;
    std::map<int, CharmBattlePetView> views_;
};

}
