#pragma once
#include "common/records/Pet.h"
#include "game/ui/RequestCommands.h"

namespace game {

// A visitor tells the owner of the farm about a thief. Only the pets in the answer are applied, as its
// request is addressed to the owner, not to the player.
struct SendReportCmd : RequestCmd {
    SendReportCmd(const RequestInfo& report, const common::PetRecord& thief, const std::string& playerName);
};

// The owner of the farm lets a thief finish its meal.
struct AllowStealPetCmd : BaseLanholmApiCmd {
    explicit AllowStealPetCmd(const common::PetRecord& thief);
};

struct GainReportRewardCmd : RequestCmd {
    explicit GainReportRewardCmd(const RequestInfo& result);
};

}
