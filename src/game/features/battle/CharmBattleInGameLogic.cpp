/*
 * Runs the battle on a tick of one second. Each tick that finds no pause and no animation either
 * lets the next team attack or, once a team is out of hit points, plays the ending, whose callback
 * reports the result. The scheduled tick's id doubles as the sign that a battle is running: stop()
 * clears it, and late callbacks check it.
 */
#include "game/features/battle/CharmBattleInGameLogic.h"

#include "engine/Action.h"
#include "game/features/battle/BattleCamera.h"
#include "game/features/battle/CharmBattleInGameMediator.h"
#include "game/features/battle/CharmBattlePet.h"
#include "game/features/battle/FinishCharmBattleCmd.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/pim/PimObject.h"

#include <algorithm>
#include <utility>

namespace game {

namespace {

constexpr float TICK = 1, GAUGE_STEP = 0.03f; // seconds
constexpr SoundEffectInfo DECIDED{"./sound/event/SE/action/se_action_062.mp3"};

}

void CharmBattleInGameLogic::gameInit() {
    pause_ = false;
    scheduleId_ = game().schedule([this](float) { gameLoop(); }, TICK);
}

void CharmBattleInGameLogic::gameLoop() {
    if (pause_ || use<CharmBattlePet>().isPlayAnimation()) return;
    battle_->isDecided() ? playEnd() : nextTurnPlay();
}

void CharmBattleInGameLogic::nextTurnPlay() {
    // The turn passes on before the attack is drawn: when my team attacks, currentAttackTeam_ is
    // already the enemy, who is also the one hit.
    const BattleTeam attackers = std::exchange(currentAttackTeam_, opponentOf(currentAttackTeam_));
    use<BattleCamera>().showAttackers();
    battle_->hit(opponentOf(attackers));
    const auto followMissiles = [this] {
        // The missiles may fire after the battle was stopped, and the camera must then stay
        // centred.
        if (scheduleId_) use<BattleCamera>().actionCamera();
    };
    use<CharmBattlePet>().drawPet(attackers, {.onFire = followMissiles, .onHit = [this] { decreaseHp(); }});
}

// Lowers the gauge of the team that was hit. That is `currentAttackTeam_`, as the turn has passed to it.
void CharmBattleInGameLogic::decreaseHp() const {
    const auto gauge = use<CharmBattleInGameMediator>().getHpNode(currentAttackTeam_);
    if (!gauge) return;
    const auto [from, to] = battle_->lastHit(currentAttackTeam_);
    std::vector<engine::Action> steps;
    for (int frame = from - 1; frame >= std::min(to, from - 1); --frame) {
        // The gauge runs this action itself, so a shared pointer in the callback would make it
        // keep itself alive. From 50 to 40 it shows the frames 49 down to 40.
        steps.push_back(action::callback([it = gauge.get(), frame] { it->gotoAndStop(frame); }));
        steps.push_back(action::delay(GAUGE_STEP));
    }
    gauge->run(action::sequence(steps));
}

void CharmBattleInGameLogic::playEnd() {
    use<CharmBattleInGameMediator>().setExitVisible(false);
    use<BattleCamera>().narrow();
    send(SoundMediator::PLAY_EFFECT, DECIDED);
    use<CharmBattlePet>().finishDrawPet(battle_->winTeam, [this] { gameFinish(); });
}

void CharmBattleInGameLogic::gameFinish(bool forfeit) {
    // A second call, from the ending after a forfeit for instance, must not report the battle
    // twice.
    if (!scheduleId_) return;
    stop();
    battle_->coercionClose = forfeit;
    use<FinishCharmBattleCmd>().run({.enemyId = battle_->enemyId,
                                     .winTeam = forfeit ? BattleTeam::ENEMY_TEAM : battle_->winTeam,
                                     .dummy = battle_->dummyTeam,
                                     .close = forfeit});
}

void CharmBattleInGameLogic::clear() {
    stop();
    battle_.reset();
}

void CharmBattleInGameLogic::stop() {
    if (!scheduleId_) return;
    game().stopSchedule(*std::exchange(scheduleId_, {}));
    use<BattleCamera>().center();
    // The next battle begins with the team whose turn it is now, so the camera has to start on
    // that side.
    use<BattleCamera>().aimAt(currentAttackTeam_ == BattleTeam::MY_TEAM);
}

void CharmBattleInGameLogic::setNormalInterval(bool normal) {
    isNormalInterval_ = normal;
    for (auto& [place, pet] : use<CharmBattlePet>().getList()) {
        pet.missileSpeed = normal ? 0.8f : 0.6f;
        pet.finishInterval = normal ? 0.06f : 0.04f;
        // Derived from the usual interval, not the current one, so repeated calls don't add up.
        for (const auto& motion : pet.petBoneList())
            motion->setUpdateInterval(motion->usualInterval() / (normal ? 1 : 2));
    }
}

}
