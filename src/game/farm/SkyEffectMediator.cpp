/*
 * Sends clouds and flocks of birds across the sky layer at random. A repeating timer checks the
 * time of day and rolls for each effect; an effect draws a course, adds sprites at its start and
 * gives them a sequence of motions that ends by removing them. No sprite is tracked here, so
 * effects may overlap.
 */
#include "game/farm/SkyEffectMediator.h"

#include "engine/Action.h"
#include "engine/Sprite.h"
#include "game/lib/chance.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using engine::Point;

namespace {

constexpr float TICK = 15, CLOUD_TIME = 15, WING_TIME = 0.5f; // seconds
constexpr int CLOUD_CHANGES = 180;                            // in CLOUD_TIME: each repaints a large area

}

// The way of a cloud or a flock, from one side of the farm to the opposite.
struct SkyEffectMediator::Course {
    Point start, step;
    bool leftwards = true, upwards = false;
};

SkyEffectMediator::SkyEffectMediator(Game& game)
    : Module(game) {
    observe(GameSceneMediator::INIT, [this] { this->game().schedule([this](float) { onTimer(); }, TICK); });
}

engine::NodePtr SkyEffectMediator::sky() const { return farm().getCityFrontLayer(); }

void SkyEffectMediator::onTimer() {
    const auto part = farm().getBackgroundType();
    const bool isMorning = part == Lanholm::BACK_GROUND_MORNING;
    if (!isMorning && part != Lanholm::BACK_GROUND_DAY) return;
    if (chance::roll(isMorning ? 0.5f : 0.2f)) showBirdEffect(chance::between(1.0f, isMorning ? 7.0f : 6.0f));
    if (chance::roll(isMorning ? 0.4f : 0.8f)) showCloudEffect();
}

SkyEffectMediator::Course SkyEffectMediator::chooseCourse() const {
    const float half = static_cast<float>(use<CurrentFarmInfoProxy>()->farmSize) / 2;
    const bool leftwards = chance::roll(0.5f), upwards = chance::roll(0.5f);
    // The start depends on the farm's size. For farmSize 20, half is 10: a leftward course starts
    // at x 300 and moves by -60 a step; upwards it starts at y -15 * 37 = -555 and rises by 30,
    // downwards at -150 and sinks by 30.
    return {{leftwards ? 30 * half : -30 * half, upwards ? -15 * (4 * half - 3) : -15 * half},
            {leftwards ? -60.0f : 60.0f, upwards ? 30.0f : -30.0f},
            leftwards,
            upwards};
}

void SkyEffectMediator::showCloudEffect() {
    const Course course = chooseCourse();
    const auto cloud = sky()->add(engine::make<engine::Sprite>("effect/cloud.png"));
    cloud->setPosition(course.start + course.step * 2);
    // The picture is mirrored when the course goes left and up or right and down, so two
    // directions share one drawing.
    cloud->setScale(chance::between(0.8f, 1.8f) * (course.leftwards != course.upwards ? 1.0f : -1.0f), 1);
    cloud->setOpacity(0);
    // One drift is used in both halves, so a cloud lives 30 seconds: with a factor of 2 it covers
    // two steps while fading in and two more while fading out.
    const auto drift = action::moveBy(course.step * chance::between(1.5f, 3.0f), CLOUD_TIME);
    const engine::Action come = action::spawn({action::fadeIn(CLOUD_TIME), drift}),
                         go = action::spawn({drift, action::fadeOut(CLOUD_TIME)});
    cloud->run(action::sequence(
        {action::inSteps(come, CLOUD_CHANGES), action::inSteps(go, CLOUD_CHANGES), action::removeSelf()}));
}

void SkyEffectMediator::showBirdEffect(float count) {
    makeBirds(chooseCourse(), count);
    // Sounds once for the whole flock; stragglers come straight from makeBirds and stay silent.
    if (use<SoundMediator>().hearsFarm()) send(SoundMediator::PLAY_EFFECT, SoundMediator::BIRD);
}

void SkyEffectMediator::makeBirds(const Course& course, float count) {
    // The bound is inclusive and count is a fraction: 2.5 gives the birds 0, 1 and 2, and a count
    // of 1 gives two.
    for (int i = 0; static_cast<float>(i) <= count; ++i) {
        const std::string file = std::string("effect/bird/bird_fly") + (course.upwards ? "_back" : "") +
                                 (chance::roll(0.5f) ? "_1.pim" : "_2.pim");
        const auto bird = sky()->add(Lanholm::PimObject::create(file));
        bird->setPosition(course.start + Point{chance::between(0.0f, 100.0f), chance::between(0.0f, 50.0f)});
        const float size = chance::between(0.4f, 0.8f);
        bird->setScale(course.leftwards ? size : -size, size); // drawn looking to the left
        bird->setOpacity(0);
        // A random first frame keeps the wings of a flock from beating in unison.
        bird->playLoop(chance::between(0, bird->frames() - 1));

        const auto fly = action::moveBy(course.step * chance::between(2.5f, 4.0f), WING_TIME);
        // Big flocks bring stragglers.
        const auto more = [this, course, rest = count * 0.8f * chance::between(0.0f, 1.0f),
                           leads = i == 0 && count > 2] {
            if (leads) makeBirds(course, rest);
        };
        bird->run(action::sequence({action::spawn({action::fadeIn(WING_TIME), fly}), action::callback(more),
                                    fly, fly, fly, action::spawn({fly, action::fadeOut(WING_TIME)}),
                                    action::removeSelf()}));
    }
}

}
