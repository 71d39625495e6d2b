#pragma once
#include "game/features/battle/Battle.h"
#include "game/lib/Module.h"

namespace game {

// Plays a battle out: the teams attack in turn until one has no hit points left, then the winners cheer.
class CharmBattleInGameLogic : public Module {
public:
    using Module::Module;

    void update(Battle battle) { battle_ = std::move(battle); }
    bool hasBattle() const { return battle_.has_value(); }
    const Battle& getGameLogicData() const { return battle_.value(); }

    void gameInit();                        // starts the turns
    void setPause(bool on) { pause_ = on; } // an attack under way goes on
    bool canForfeit() const { return scheduleId_ && !battle_->isDecided(); }
    // Stops the turns and reports to the server.
    void gameFinish(bool forfeit = false);
    // Stops the turns and forgets the battle.
    void clear();

    // The speed lasts from battle to battle.
    bool isNormalInterval() const { return isNormalInterval_; }
    void setNormalInterval(bool normal);

private:
    void gameLoop();
    void nextTurnPlay();
    void decreaseHp() const;
    void playEnd();
    void stop();

    std::optional<Battle> battle_;
    std::optional<int> scheduleId_;
    BattleTeam currentAttackTeam_ = BattleTeam::MY_TEAM; // whose turn it is; it also begins the next battle
    bool pause_ = false, isNormalInterval_ = true;
};

}
