#pragma once
#include "common/records/CharmBattle.h"
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <array>

namespace Lanholm {
class PimObject;
}

namespace game {

// One pet on the stage, with its motions and its two missiles. It leaves the map when it is destroyed, and
// nothing calls back after that.
class CharmBattlePetView : public Module {
public:
    enum Motion {
        JUMP,
        FUN,
        EAT,
        HUNGRY,
        WIN_JUMP,
        FRONT_LIE,
        NORMAL,
        IDLE,
        WIN,
        LOSE,
        HIT,
        ATTACK1,
        ATTACK2,
        ATTACK3,
        MOTIONS
    };
    using Pim = std::shared_ptr<Lanholm::PimObject>;
    using Then = std::function<void()>;

    // The pet hops in from the side to `petPt`, in the map's object layer, and shows its skill.
    CharmBattlePetView(Game& game, const common::CharmBattleInGamePet& pet, engine::Point petPt);
    ~CharmBattlePetView() override;

    common::BattleTeam team() const { return record_.team; }
    const std::array<Pim, MOTIONS>& petBoneList() const { return petBoneList_; }

    void idle();
    // Plays one of the pet's three attacks, and then calls `fire`.
    void attack(Then fire);
    // The missile, 0 or 1, flies to the target and bursts there.
    void shoot(std::size_t missile, const CharmBattlePetView& target, Then onArrival);
    void playFiringSound() const;
    // Plays the motion with a blink, and then calls `done`; at once if the pet shows this motion already.
    void playPetAnimation(Motion motion, int times, Then done);
    void finish(bool hasWon, Then done);

    bool playAnimation = true;    // the pet is entering or attacking
    bool finishAnimation = false; // the pet is cheering or sulking
    float missileSpeed = 0.8f;    // seconds of flight
    float finishInterval = 0.06f; // seconds a frame

private:
    struct Missile {
        Pim flight, hit;
    };

    bool isMine() const { return team() == common::BattleTeam::MY_TEAM; }
    float forward() const { return isMine() ? 1.0f : -1.0f; }
    std::string effectFile(const char* ending) const;
    void createMotions();
    void createMissiles();
    void createName() const;
    void enter();
    void createSkillIcon(Then done) const;
    void addTrail(Lanholm::PimObject& missile) const;
    Lanholm::PimObject& showOnly(Motion motion);

    const common::CharmBattleInGamePet record_;
    const engine::Point petPt_;
    const engine::NodePtr root_;
    std::array<Pim, MOTIONS> petBoneList_;
    std::array<Missile, 2> missiles_;
    Motion animationKey_ = IDLE;
};

}
