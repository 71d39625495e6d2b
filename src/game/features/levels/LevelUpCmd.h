#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

// The player has gathered the experience for the next level. The answer's "levelUp" says whether they rose.
// It is not dispatched, or every answer would lead to the next request.
struct LevelUpCmd : BaseLanholmApiCmd {
    LevelUpCmd();
};

}
