/*
 * Builds the server commands that follow the discovery of a thief: the visitor's report, the
 * owner's leave to go on eating, and the collection of the reward. Each constructor fills in the
 * parameters and, where needed, sets how the answer or a refusal is handled.
 */
#include "game/features/stealing/ReportCommands.h"

#include "common/Refusals.h"
#include "game/lib/DispatchResponseCmd.h"

namespace game {

using common::PetRecord;

SendReportCmd::SendReportCmd(const RequestInfo& report, const PetRecord& thief, const std::string& playerName)
    : RequestCmd("reportStealPet.php", report,
                 {{"petId", thief.petId},
                  {"petUserId", thief.userId},
                  {"petFarmId", thief.farmId},
                  {"expiration", report.expiration},
                  {"name", playerName}}) {
    // Belongs together with beforeDispatch: the usual handling of the answer is off, and the
    // filtered part is dispatched there instead.
    appliesAnswer = false;
    beforeDispatch = [](Game& game, const Answer& answer) {
        game.use<DispatchResponseCmd>().run(answer.only("updatedPets"));
    };
    onRefusal = explainRepeatedReport(report);
}

AllowStealPetCmd::AllowStealPetCmd(const PetRecord& thief)
    : BaseLanholmApiCmd("allowStealPet.php", {{"userId", PLAYER},
                                              {"petId", thief.petId},
                                              {"petUserId", thief.userId},
                                              {"petFarmId", thief.farmId}}) {}

// For other errors the handler returns false, which leaves them to the usual treatment.
GainReportRewardCmd::GainReportRewardCmd(const RequestInfo& result)
    : RequestCmd("gainReportReward.php", result) {
    // A reward that was taken already is refused without a message.
    onRefusal = [](Game&, const Answer& answer) { return answer.error() == common::CANNOT_FIND_REQUEST; };
}

}
