#pragma once
#include "common/records/CharmBattle.h"
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"

namespace game {

// Reports the end of a battle, and gives the farm back: after the result was seen, or when a farm is loaded
// in the middle of it.
class FinishCharmBattleCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"finishCharmBattleCmd/begin"};
    static constexpr Notice<> COMPLETE{"finishCharmBattleCmd/complete"};

    struct Params {
        common::Id enemyId;
        common::BattleTeam winTeam;
        std::optional<bool> dummy;
        bool close; // the player gave up
    };

    explicit FinishCharmBattleCmd(Game& game);

    void run(const Params& params);
    // Behind the loading screen, the farm takes the stage's place; then the battle's panel shows.
    void finishCharmBattleBeginNotice() const;

private:
    void FinishCharmBattle(const Params& params, const FarmLoad::Ticket& load);
    void onAnswer(const Answer& answer) const;
    void finishCharmBattleCOmpleteNotice() const;
    void clearStage() const;
    void abandon();

    FarmLoad load_;
};

}
