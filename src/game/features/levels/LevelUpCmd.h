#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

// The player has gathered the experience for the next level. The answer's "levelUp" says whether they rose.
struct LevelUpCmd : BaseLanholmApiCmd {
    LevelUpCmd()
        : BaseLanholmApiCmd("levelUp.php", {{"userId", PLAYER}}) {}
};

}
