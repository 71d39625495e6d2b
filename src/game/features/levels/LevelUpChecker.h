#pragma once
#include "game/lib/Module.h"

namespace game {

// Asks the server for the next level as soon as the player has the experience for it and is at home.
class LevelUpChecker : public Module {
public:
    explicit LevelUpChecker(Game& game);

private:
    void checkLevelUp();
    void onLevelUp(const Answer& answer) const;

    bool isPutOff_ = false;
};

}
