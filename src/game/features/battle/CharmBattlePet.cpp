/*
 * Stages the fight between the two teams: it builds views from the pet records, picks attacker and
 * targets, and reports back through callbacks. The views exist only after updatePet, which reads
 * the records given to update. An attack runs from drawPet through shootMissaile until the first
 * target has blinked, and flags in the views tell whether something still plays.
 */
#include "game/features/battle/CharmBattlePet.h"

#include "game/features/battle/CharmBattleInGameLogic.h"
#include "game/features/battle/CharmBattleInGameMediator.h"
#include "game/lib/chance.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/EffectManager.h"
#include "lanholm/farm/FarmFacade.h"

#include <algorithm>

namespace game {

namespace {

constexpr SoundEffectInfo HIT_SOUNDS[] = {{"./sound/event/SE/real/se_real_074.mp3"},
                                          {"./sound/event/SE/action/se_action_010.mp3"}};

}

void CharmBattlePet::updatePet() {
    views_.clear();
    for (const common::CharmBattleInGamePet& pet : records_) {
        const engine::NodePtr place = use<CharmBattleInGameMediator>().getPetPositionNode(pet.place);
        // Without a place node the pet gets no view; drawPet and finishDrawPet cope with missing
        // views.
        if (!place) continue;
        views_.try_emplace(pet.place, game(), pet,
                           farm().getGameObjectLayer()->toLocal(place->toWorld({0, 0})));
    }
    // The value stays the same. It is set again because the views are new and start with their
    // default missileSpeed and finishInterval.
    auto& logic = use<CharmBattleInGameLogic>();
    logic.setNormalInterval(logic.isNormalInterval());
}

std::vector<CharmBattlePetView*> CharmBattlePet::membersOf(BattleTeam team) {
    std::vector<CharmBattlePetView*> members;
    for (auto& [place, pet] : views_)
        if (pet.team() == team) members.push_back(&pet);
    return members;
}

void CharmBattlePet::drawPet(BattleTeam attackers, const Attack& attack) {
    // Ends the HIT motion of the last attack; a pet still in it would not blink again.
    for (auto& [place, pet] : views_) pet.idle();
    const auto members = membersOf(attackers);
    // With one side missing nobody can shoot, so both callbacks run at once and the caller is not
    // left waiting.
    if (members.empty() || membersOf(opponentOf(attackers)).empty()) {
        attack.onFire();
        return attack.onHit();
    }
    CharmBattlePetView* attacker = *chance::oneOf(members);
    attacker->attack([this, attacker, attack] { shootMissaile(*attacker, attack); });
}

// Two different pets, unless one stands alone.
std::array<CharmBattlePetView*, 2> CharmBattlePet::getTargetPosition(BattleTeam attackers) {
    // Must not be empty; drawPet has checked that before the attack began.
    auto others = membersOf(opponentOf(attackers));
    CharmBattlePetView* first = *chance::oneOf(others);
    std::erase(others, first);
    return {first, others.empty() ? first : *chance::oneOf(others)};
}

// The attack is over when the first target has blinked.
void CharmBattlePet::shootMissaile(CharmBattlePetView& attacker, const Attack& attack) {
    attacker.idle();
    attacker.playFiringSound();
    const auto targets = getTargetPosition(attacker.team());
    // Missile 0 is launched first. If both have the same target, its callback starts the blink
    // that frees the attacker, and the second finds HIT already shown.
    attacker.shoot(0, *targets[0], [this, &attacker, target = targets[0], onHit = attack.onHit] {
        target->playPetAnimation(CharmBattlePetView::HIT, 1, [&attacker] { attacker.playAnimation = false; });
        use<EffectManager>().trembleEffect(farm().getGameObjectLayer());
        for (const SoundEffectInfo& sound : HIT_SOUNDS) send(SoundMediator::PLAY_EFFECT, sound);
        onHit();
    });
    attacker.shoot(1, *targets[1],
                   [target = targets[1]] { target->playPetAnimation(CharmBattlePetView::HIT, 1, [] {}); });
    attack.onFire();
}

void CharmBattlePet::finishDrawPet(BattleTeam winTeam, const Then& done) {
    // With two pets, the first to end finds the other's finishAnimation still set, and the second
    // calls done.
    const auto onOneEnded = [this, done] {
        if (!isPlayAnimation()) done();
    };
    for (auto& [place, pet] : views_) pet.finish(pet.team() == winTeam, onOneEnded);
    // Without views no finish would ever call back.
    if (views_.empty()) done();
}

bool CharmBattlePet::isPlayAnimation() const {
    return std::ranges::any_of(
        views_, [](const auto& view) { return view.second.playAnimation || view.second.finishAnimation; });
}

}
