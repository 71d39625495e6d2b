#pragma once
#include "game/lib/Module.h"

namespace game {

// The main panel's start button: a free battle if one is left, else for a ticket, else for candies.
class BattleStartHandler : public Module {
public:
    explicit BattleStartHandler(Game& game);

private:
    void battleStart_btn();
    void startForCandies() const;
    std::string text(std::string_view key) const;
};

}
