/*
 * Ends a battle in two steps: run reports the result to the server, and
 * finishCharmBattleBeginNotice gives the farm back. The ticket from load_ ties the wait, the
 * request and the answer together, so an answer overtaken by another load no longer touches the
 * screen. abandon is the other way out, taken when a reload or the loading of a farm breaks in.
 */
#include "game/features/battle/FinishCharmBattleCmd.h"

#include "game/features/battle/CharmBattleFarm.h"
#include "game/features/battle/CharmBattleInGameLogic.h"
#include "game/features/battle/CharmBattleInGameMediator.h"
#include "game/features/battle/CharmBattlePet.h"
#include "game/features/battle/StartCharmBattleCmd.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/ui/BgmMediator.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"

namespace game {

FinishCharmBattleCmd::FinishCharmBattleCmd(Game& game)
    : Module(game) {
    observe(GlobalEventHandler::RELOAD, [this] { abandon(); });
    observe(LoadOwnerDataCmd::BEGIN, [this] { abandon(); });
    observe(LoadFriendDataCmd::BEGIN, [this] { abandon(); });
}

void FinishCharmBattleCmd::run(const Params& params) {
    SoundMediator::allStopEffect();
    const auto load = load_.begin({});
    load_.runSteps(load, {WaitTimeSeqCmd(game(), 0)},
                   [this, params, load] { FinishCharmBattle(params, load); });
}

void FinishCharmBattleCmd::FinishCharmBattle(const Params& params, const FarmLoad::Ticket& load) {
    BaseLanholmApiCmd command("finishCharmBattle.php", {{"userId", PLAYER},
                                                        {"enemyId", params.enemyId},
                                                        {"winTeam", nameOf(params.winTeam)},
                                                        {"dummy", params.dummy},
                                                        {"coercionClose", params.close}});
    // The callback does both jobs itself: it applies the answer if that has updatedActions, and
    // shows an error just while this load is still current.
    command.appliesAnswer = command.reportsErrors = false;
    runCmd(command, [this, load](const Answer& answer) {
        // The prize is paid even if the player has left for another farm meanwhile.
        if (answer["updatedActions"]) use<DispatchResponseCmd>().run(answer);
        if (load_.isCurrent(load)) onAnswer(answer);
    });
}

void FinishCharmBattleCmd::onAnswer(const Answer& answer) const {
    auto& screen = use<CharmBattleInGameMediator>();
    // After an error there is no result to show, so the farm is given back at once; otherwise the
    // player would be left on the battle stage.
    if (answer.state() == "error") {
        use<MessageBox>().showMessage(answer.error());
        finishCharmBattleBeginNotice();
        return screen.close();
    }
    if (!answer.ok()) return;
    ReleaseUnusedDataCmd([&] {
        // The standing is replaced before the end popup opens, so the new one is in place by then.
        if (const Answer standing = answer["updatedCharmBattlePets"])
            use<CharmBattlePetInfoListProxy>().update(standing.as<common::OwnerCharmBattleInfo>());
        screen.showEndCharmBattlePopup();
    });
}

void FinishCharmBattleCmd::finishCharmBattleBeginNotice() const {
    // The token is held to the end of the function, so the busy indicator spans the clearing of
    // the stage and the COMPLETE notice.
    const Token busy = use<BusyIndicatorMediator>().show();
    use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING);
    send(BEGIN);
    // Cleared between the two notices, so whoever hears COMPLETE finds the battle already gone.
    clearStage();
    finishCharmBattleCOmpleteNotice();
}

void FinishCharmBattleCmd::finishCharmBattleCOmpleteNotice() const {
    use<InputModeProxy>().reenter(InputModeProxy::CHARM_BATTLE_MAIN);
    send(COMPLETE);
    send(BgmMediator::BATTLE_FINISH);
}

// Shared by both ways out. It changes no input mode and sends no notice itself, because the two
// callers differ in these.
void FinishCharmBattleCmd::clearStage() const {
    use<CharmBattleInGameLogic>().clear();
    use<CharmBattlePet>().removePet();
    use<CharmBattleFarm>().giveBack();
}

// Leaves the input mode to the farm load that ends the battle.
void FinishCharmBattleCmd::abandon() {
    use<StartCharmBattleCmd>().giveUp();
    // Done even without a battle on stage, as a request may still be under way. A late answer then
    // still pays its prize but does not reach onAnswer.
    load_.end();
    // Farm loads outside a battle send the same notices; they stop here, before the music notice
    // and the closing of the screen.
    if (!use<CharmBattleInGameLogic>().hasBattle()) return;
    clearStage();
    send(BgmMediator::BATTLE_FINISH);
    use<CharmBattleInGameMediator>().close();
}

}
