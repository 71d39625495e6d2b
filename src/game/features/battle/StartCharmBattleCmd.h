#pragma once
#include "common/records/CharmBattle.h"
#include "game/lib/Module.h"
#include "game/loading/FarmLoad.h"

namespace game {

// Asks the server for a battle, behind the loading screen, and hands it to those who play it out.
class StartCharmBattleCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"StartCharmBattleCmd/begin"};
    static constexpr Notice<bool> COMPLETE{"StartCharmBattleCmd/complete"}; // false: it was refused

    using Module::Module;

    void run(common::BattleTicket ticket);
    void giveUp() { load_.end(); } // an answer that still comes starts nothing

private:
    void StartCharmBattle(common::BattleTicket ticket, const FarmLoad::Ticket& load);
    void onAnswer(const Answer& answer) const;
    void begin(const Answer& answer) const;
    void refuse(const std::string& why) const;

    FarmLoad load_;
};

}
