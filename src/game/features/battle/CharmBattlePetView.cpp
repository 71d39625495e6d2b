/*
 * Draws one pet of the battle and moves it through its entrance, attacks, hits and final cheer or
 * sulk. The constructor builds a node for each motion, two missiles and a name label, then starts
 * the entrance. Later motions go through showOnly, which leaves one motion visible and remembers
 * it in animationKey_. The root and the missiles hang in the farm's object layer, so pets and
 * missiles share one set of coordinates. The flags playAnimation and finishAnimation tell the
 * owner when the pet is busy.
 */
#include "game/features/battle/CharmBattlePetView.h"

#include "common/records/types/Pet.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"
#include "game/lib/chance.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetDefaultNameProxy.h"
#include "game/ui/PetDisplay.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/ParticleManager.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::Charm;
using engine::Point;
using Lanholm::PimObject;

namespace {

// Missiles lie above the pets, so a shot is not hidden behind a pet on its way.
constexpr int PET_Z = 2, MISSILE_Z = 50; // in the object layer
// Skins are drawn at the small size of the farm map, and look to the left.
constexpr float SKIN_TO_STAGE = 1.6f, PET_SCALE = 0.7f * SKIN_TO_STAGE;
constexpr Point MUZZLE{0, 20}, OVERHEAD{0, 60};

// In the order of the motions: first those of every pet, then those that each charm has of its own.
constexpr const char* BASE_MOTIONS[] = {"effect/battle/motion/EatJump.pim",
                                        "bone/pet/Fun.pim",
                                        "bone/pet/Eat.pim",
                                        "bone/pet/Hungry.pim",
                                        "bone/pet/LevelUpJump1.pim",
                                        "effect/battle/motion/FrontLie.pim",
                                        "bone/pet/FrontIdle.pim"};
// Must follow the enum from IDLE on: HIT is 10, and 10 - 7 base motions gives entry 3, "_Hit".
constexpr const char* CHARM_MOTIONS[] = {"_Idle", "_Win", "_Lose", "_Hit", "00", "01", "02"};
// Checks the number only, 7 + 7 = 14; a wrong order would still build.
static_assert(std::size(BASE_MOTIONS) + std::size(CHARM_MOTIONS) == CharmBattlePetView::MOTIONS);

constexpr SoundEffectInfo RUN_UP{"./sound/event/SE/action/se_action_049.mp3"};
// By charm.
constexpr SoundEffectInfo FIRING_SOUNDS[] = {{"./sound/event/SE/action/se_action_025.mp3"},
                                             {"./sound/event/SE/action/se_action_082.mp3"},
                                             {"./sound/event/SE/action/se_action_033.mp3"}};

// Two blinks in 0.55 seconds: four fades of 0.1 and three pauses of 0.05. It ends with a fade in,
// so the pet stays visible.
engine::Action blink() {
    using namespace action;
    return sequence(
        {fadeOut(0.1f), delay(0.05f), fadeIn(0.1f), delay(0.05f), fadeOut(0.1f), delay(0.05f), fadeIn(0.1f)});
}

}

// --- Coming on stage

CharmBattlePetView::CharmBattlePetView(Game& game, const common::CharmBattleInGamePet& pet, Point petPt)
    : Module(game)
    , record_(pet)
    , petPt_(petPt)
    , root_(engine::make<engine::Node>(engine::Node::Placing::ORIGIN)) {
    root_->setId("battlePet" + std::to_string(pet.place));
    createMotions();
    createMissiles();
    createName();
    enter();
}

// The missiles are children of the layer and not of the root, so they have to be removed one by
// one.
CharmBattlePetView::~CharmBattlePetView() {
    root_->removeFromParent();
    for (const Missile& missile : missiles_) {
        missile.flight->removeFromParent();
        missile.hit->removeFromParent();
    }
}

void CharmBattlePetView::createMotions() {
    const auto skin = Lanholm::PimFileContent::create("sheep/" + record_.id.text() + ".pim");
    std::vector<std::string> files(std::begin(BASE_MOTIONS), std::end(BASE_MOTIONS));
    for (const char* name : CHARM_MOTIONS)
        files.push_back("effect/battle/motion/" + nameOf(record_.charmType) + name + ".pim");
    for (std::size_t motion = 0; motion < MOTIONS; ++motion) {
        const Pim& pim = petBoneList_[motion] = root_->add(PimObject::create(files[motion]));
        // The motion files are shared between breeds; the skin gives them the look of this one.
        pim->addOverridePimFileContent(skin);
        // The skins look to the left, so the player's own pets are mirrored: forward() is 1 for
        // them and the scale is -1.12 by 1.12. Opponents keep 1.12 both ways.
        pim->setScale(-forward() * PET_SCALE, PET_SCALE);
    }
}

std::string CharmBattlePetView::effectFile(const char* ending) const {
    return "effect/battle/effect/" + nameOf(record_.charmType) + "_effect" + ending;
}

// Both missiles are made once and used again for every shot. The burst is mirrored by team except
// for GRACE: a CUTE opponent gets a burst scaled -2 by 2, a GRACE opponent 1 by 1.
void CharmBattlePetView::createMissiles() {
    const engine::NodePtr layer = farm().getGameObjectLayer();
    const float scale = record_.charmType == Charm::CUTE ? 2 : 1;
    const float hitDirection = record_.charmType == Charm::GRACE ? 1 : forward();
    for (Missile& missile : missiles_) {
        missile.flight = layer->add(PimObject::create(effectFile(".pim")), MISSILE_Z);
        missile.flight->setScale(scale);
        missile.flight->setPosition(petPt_ + MUZZLE);
        missile.hit = layer->add(PimObject::create(effectFile("_hit.pim")), MISSILE_Z);
        missile.hit->setScale(hitDirection * scale, scale);
    }
}

void CharmBattlePetView::createName() const {
    // A pet with the dummy name gets a random one, drawn anew whenever its view is built.
    const std::string name =
        record_.petName == common::DUMMY_NAME ? use<PetDefaultNameProxy>().getRandomName() : record_.petName;
    // Null for a breed that is not in the list; the label then takes the colour of rareness 1.
    const common::PetType* type = use<EnvironmentData>().petTypeList.find(record_.id);
    const auto label = root_->add(engine::make<engine::Label>(
        "Lv. " + std::to_string(record_.level) + " " + name,
        engine::Font{
            .size = 20, .stroke = 3.5f, .strokeColor = getRarenessColor(type ? type->rareness : 1)}));
    label->setScale(0.8f);
    label->setAnchor({0.5f, 0});
    label->setPosition(OVERHEAD);
}

void CharmBattlePetView::enter() {
    farm().getGameObjectLayer()->add(root_, PET_Z);
    // Starts 150 behind its place, seen in the direction it faces: own pets come from the left,
    // opponents from the right.
    root_->setPosition(petPt_ - Point{150 * forward(), 0});
    root_->run(action::moveTo(petPt_, 1));
    petBoneList_[JUMP]->playWithCallback([this] {
        petBoneList_[JUMP]->setVisible(false);
        petBoneList_[NORMAL]->playLoop();
        // playAnimation has been true since construction and falls only here, when the icon has
        // been shown.
        createSkillIcon([this] { playAnimation = false; });
    });
}

// The icon rises over the pet. A skill that is of no use in this battle is blown away.
void CharmBattlePetView::createSkillIcon(Then done) const {
    using namespace action;
    const common::PetType* type = use<EnvironmentData>().petTypeList.find(record_.id);
    // Without a breed entry there is no icon, but done must still run or the pet would count as
    // entering for good.
    if (!type) return done();
    const auto icon = root_->add(engine::make<engine::Sprite>("batte_skill/" + type->charmSkill + ".png"));
    icon->setScale(0.5f);
    icon->setOpacity(0);
    // Both endings call done after one more second, so the entrance takes equally long either way:
    // 0.2 + 1 + 1 + 1 = 3.2 seconds from the icon's start.
    const Action stays = sequence({delay(1), callback(done), fadeOut(0.3f)});
    const Action blowsAway = spawn({moveTo({-300 * forward(), 200}, 1.5f), rotateBy(-360 * forward(), 1.5f),
                                    sequence({fadeOut(1), callback(done)})});
    icon->run(sequence({delay(0.2f), spawn({fadeIn(1), moveTo(OVERHEAD, 1)}), delay(1),
                        record_.onSkill ? stays : blowsAway, removeSelf()}));
}

// --- Motions

PimObject& CharmBattlePetView::showOnly(Motion motion) {
    // Compared by playPetAnimation. The motion returned is visible but stopped, so the caller has
    // to start it.
    animationKey_ = motion;
    for (const Pim& pim : petBoneList_) {
        pim->stop();
        pim->setVisible(pim == petBoneList_[motion]);
    }
    return *petBoneList_[motion];
}

void CharmBattlePetView::idle() { showOnly(IDLE).playLoop(); }

void CharmBattlePetView::attack(Then fire) {
    // Not reset in this class after an attack; CharmBattlePet clears it when the first target has
    // blinked.
    playAnimation = true;
    showOnly(static_cast<Motion>(chance::between(int{ATTACK1}, int{ATTACK3})))
        .playWithCallback(std::move(fire));
    send(SoundMediator::PLAY_EFFECT, RUN_UP);
}

void CharmBattlePetView::playPetAnimation(Motion motion, int times, Then done) {
    // A pet struck by both missiles of one attack thus blinks once.
    if (animationKey_ == motion) return done();
    PimObject& pim = showOnly(motion);
    pim.play(times);
    // done waits for the blink, not for the motion to end. The blink runs on the motion alone, not
    // on the root with the name.
    pim.run(action::sequence({blink(), action::callback(std::move(done))}));
}

void CharmBattlePetView::finish(bool hasWon, Then done) {
    finishAnimation = true;
    PimObject& pim = showOnly(hasWon ? WIN : LOSE);
    // Read once here, so a later change of finishInterval does not reach a finish that is already
    // playing.
    pim.setUpdateInterval(finishInterval);
    pim.playWithCallback([this, done = std::move(done)] {
        // Cleared before done, because done looks at this flag to see whether all pets have ended.
        finishAnimation = false;
        done();
    });
}

// --- Missiles

void CharmBattlePetView::playFiringSound() const {
    // The charm's number is the index, so the table must keep the order of Charm and have a row
    // for each.
    send(SoundMediator::PLAY_EFFECT, FIRING_SOUNDS[static_cast<std::size_t>(record_.charmType)]);
}

// Launches one missile and returns at once. On landing, the burst starts first and then onArrival
// runs. A missile number other than 0 or 1 throws.
void CharmBattlePetView::shoot(std::size_t missile, const CharmBattlePetView& target, Then onArrival) {
    PimObject& flight = *missiles_.at(missile).flight;
    PimObject& hit = *missiles_.at(missile).hit;
    // Fixed at launch; the missile does not follow a target that moves.
    const Point goal = target.root_->position();
    flight.setVisible(true);
    flight.playLoop();
    addTrail(flight);
    // Puts the missile back at the muzzle, hidden, for the next shot. Its children go too, since
    // addTrail adds a new trail each time and they would pile up.
    const auto burst = [this, &flight, &hit, goal] {
        flight.setPosition(petPt_ + MUZZLE);
        flight.setVisible(false);
        flight.removeAllChildren();
        hit.setPosition(goal);
        hit.setVisible(true);
        hit.playWithCallback([&hit] { hit.setVisible(false); });
    };
    flight.run(action::sequence({action::easeIn(action::moveTo(goal, missileSpeed), 5),
                                 action::callback(burst), action::callback(std::move(onArrival))}));
}

void CharmBattlePetView::addTrail(PimObject& missile) const {
    const auto trail = ParticleManager::createParticleFromTableFile("effect/battle/effect/missile");
    // The missile then flies without a trail.
    if (!trail) return;
    trail->setPicture(effectFile(".png"));
    if (record_.charmType == Charm::GRACE) trail->settings.endSpinVariance = 300;
    const auto [origin, size] = missile.getBoundary();
    // Centres the trail behind the missile. The boundary counts y downwards, hence the minus
    // signs: origin (-20, -30) with size 40 by 60 gives (0, 0).
    missile.add(trail, -1)->setPosition({origin.x + size.width / 2, -origin.y - size.height / 2});
}

}
