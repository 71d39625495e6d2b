/*
 * Spends a ticket to get a battle from the server, stores its pets, standing and battle data, and
 * switches the input to the battle. Control passes from run through StartCharmBattle to onAnswer,
 * which ends in begin or refuse; these send COMPLETE with true or false and then replace the
 * loading input mode. load_ shows that a start is under way and tells whether an answer still
 * matters to the screen.
 */
#include "game/features/battle/StartCharmBattleCmd.h"

#include "common/Refusals.h"
#include "game/features/battle/CharmBattleInGameLogic.h"
#include "game/features/battle/CharmBattlePet.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/ServerConnection.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"

namespace game {

void StartCharmBattleCmd::run(common::BattleTicket ticket) {
    // A second call during a start is dropped, as it could spend another ticket.
    if (load_.running()) return;
    use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING);
    send(BEGIN);
    SoundMediator::allStopEffect();
    const auto load = load_.begin({});
    load_.runSteps(load, {WaitTimeSeqCmd(game(), 0)},
                   [this, ticket, load] { StartCharmBattle(ticket, load); });
}

void StartCharmBattleCmd::StartCharmBattle(common::BattleTicket ticket, const FarmLoad::Ticket& load) {
    BaseLanholmApiCmd command(
        "startCharmBattle.php",
        {{"userId", PLAYER}, {"farmId", use<OwnerFarmInfoProxy>()->farmId}, {"ticket", nameOf(ticket)}});
    // The callback takes over both jobs: it applies updatedItems even for an overtaken load, while
    // errors go through refuse, which also restores the input mode.
    command.appliesAnswer = command.reportsErrors = false;
    runCmd(command, [this, load](const Answer& answer) {
        // The ticket is spent even if the player has left for another farm meanwhile.
        if (answer["updatedItems"]) use<DispatchResponseCmd>().run(answer);
        if (!load_.isCurrent(load)) return;
        // Ended before the answer is handled, so that run works again after a refusal.
        load_.end();
        onAnswer(answer);
    });
}

void StartCharmBattleCmd::onAnswer(const Answer& answer) const {
    // Tested before the general error, which would show it as an ordinary refusal.
    if (answer.error() == common::REQUEST_RESTART) return send(ServerConnection::REQUEST_RESTART_GAME);
    if (answer.state() == "error") return refuse(answer.error());
    if (!answer.ok()) return;
    // An answer can be ok and still hold no battle, namely when no opponent was found.
    if (!answer["updatedCharmBattleInGameInfo"])
        return refuse(use<LocalizeManager>().getString("CHARM_BATTLE_NO_OPPONENT"));
    // The lambda refers to the answer without copying it, so it has to run before onAnswer
    // returns.
    ReleaseUnusedDataCmd([&] { begin(answer); });
}

void StartCharmBattleCmd::begin(const Answer& answer) const {
    // Pets and standing are optional and keep their old values if not sent. The battle itself was
    // checked in onAnswer.
    if (const Answer pets = answer["updatedCharmBattleInGamePets"])
        use<CharmBattlePet>().update(pets.as<std::vector<common::CharmBattleInGamePet>>());
    if (const Answer standing = answer["updatedCharmBattle"])
        use<CharmBattlePetInfoListProxy>().update(standing.as<common::OwnerCharmBattleInfo>());
    Battle battle(answer.get<common::CharmBattleInGameInfo>("updatedCharmBattleInGameInfo"));
    battle.battleState = answer.get<std::string>("battleState");
    battle.mainCharmClassType = answer.get<common::Charm>("mainCharmClassType");
    if (answer["dummyTeam"]) battle.dummyTeam = answer.get<bool>("dummyTeam");
    use<CharmBattleInGameLogic>().update(std::move(battle));
    // Sent when pets, standing and battle are all in place, so listeners can read them; the input
    // mode changes last.
    send(COMPLETE, true);
    use<InputModeProxy>().update(InputModeProxy::CHARMBATTLE_INGAME);
}

// Nothing of a battle has been stored at this point, so there is no stage to clear: the message,
// the notice and the panel's input mode are enough.
void StartCharmBattleCmd::refuse(const std::string& why) const {
    use<MessageBox>().showMessage(why);
    send(COMPLETE, false);
    use<InputModeProxy>().update(InputModeProxy::CHARM_BATTLE_MAIN);
}

}
