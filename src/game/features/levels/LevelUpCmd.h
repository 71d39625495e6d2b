#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

// The player has gathered the experience for the next level. The answer's "levelUp" says whether they rose.
// It is not dispatched: every dispatch has LevelUpChecker look for the next level.
struct LevelUpCmd : BaseLanholmApiCmd {
    LevelUpCmd();
};

}
