#pragma once
#include "game/lib/BaseLanholmApiCmd.h"

namespace game {

// The answer's "isAvailableName" says whether a pet may be called so.
struct CheckPetNameCmd : BaseLanholmApiCmd {
    explicit CheckPetNameCmd(const std::string& petName)
        : BaseLanholmApiCmd("checkPetName.php", {{"petName", petName}, {"userId", PLAYER}}) {
        appliesAnswer = false;
    }
};

}
