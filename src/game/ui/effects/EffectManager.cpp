/*
 * Plays short effects by running a sequence of actions on the node itself, so they end with it.
 * Fireworks and flowers add animations one after the other at fixed places, and trembling moves
 * the node about. Wriggling is the only effect with state: a map counts the wriggles that run on
 * each node and remembers its resting scale, so that overlapping ones return to the same size.
 */
#include "game/ui/effects/EffectManager.h"

#include "engine/Action.h"
#include "game/lib/chance.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/BombEffect.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using engine::NodePtr;
using engine::Point;

namespace {

// Taps in quick succession would otherwise pile up without end.
constexpr int MOST_WRIGGLES = 6; // of one thing at a time
constexpr float STEP = 0.1f;

constexpr Point FIREWORKS[] = {{120, 280}, {300, 100}, {400, 290}, {160, 150}};
constexpr Point TREMBLES[] = {{4, 6}, {-10, -10}, {6, 6}, {2, 2}, {-5, -5}, {3, 3}};
struct Flower {
    Point at;
    bool mirrored;
};
// The mirrored flowers grow at the left edge, the others at the right.
constexpr Flower FLOWERS[] = {{{500, 30}, false}, {{-20, 30}, true}, {{500, 170}, false}, {{-20, 170}, true}};

}

void EffectManager::fireBombEffect(const NodePtr& node, int times, Done done) const {
    if (!node) return;
    std::vector<engine::Action> steps;
    // The bursts begin after 0.2, 0.4, 0.6 and 0.8 seconds, and each gets its own copy of `done`.
    for (const Point at : FIREWORKS) {
        steps.push_back(action::delay(0.2f));
        steps.push_back(action::callback([to = node.get(), at, times, done] {
            BombEffect{.fileName = "effect/animation/pet/firework.pim", .position = at}.playWithCallback(
                *to, done, times);
        }));
    }
    node->run(action::sequence(steps));
}

// The callback comes with the first flower that ends after the last has begun.
void EffectManager::flowerEffect(const NodePtr& node, int times, Done done) const {
    if (!node) return;
    // Shared by all the flowers and empty until the last has begun, after two seconds. A flower
    // that ends before finds nothing to call.
    const auto due = std::make_shared<Done>();
    std::vector<engine::Action> steps;
    for (const Flower& flower : FLOWERS) {
        steps.push_back(action::delay(0.5f));
        steps.push_back(action::callback([to = node.get(), flower, times, due] {
            const auto pim = to->add(Lanholm::PimObject::create("effect/animation/pet/flower.pim"));
            pim->setPosition(flower.at);
            pim->setScale(flower.mirrored ? -1.0f : 1.0f, 1);
            const auto end = [due, it = pim.get()] {
                // Taken out first, so no second flower can call it, and held locally, since this
                // function may go with the flower.
                const Done once = std::exchange(*due, nullptr);
                it->removeFromParent();
                if (once) once();
            };
            pim->playWithCallback(end, times);
        }));
    }
    steps.push_back(action::callback([due, done = std::move(done)] { *due = done; }));
    node->run(action::sequence(steps));
}

void EffectManager::trembleEffect(const NodePtr& node, Done done) const {
    if (!node) return;
    // Two random signs mirror the whole motion, so it doesn't look the same each time.
    const float x = chance::side(), y = chance::side();
    std::vector<engine::Action> steps;
    for (const Point way : TREMBLES) steps.push_back(action::moveBy({way.x * x, way.y * y}, 0.05f));
    if (done) steps.push_back(action::callback(std::move(done)));
    node->run(action::sequence(steps));
}

void EffectManager::wriggleEffect(const NodePtr& node, const Wriggle& wriggle, Done done) {
    if (!node) return;
    // Entries of nodes that are gone are dropped here, at the next wriggle of anything.
    std::erase_if(wriggling_, [](const auto& known) { return known.first.expired(); });
    Wriggling& state = wriggling_[node];
    // The scale is read only when no wriggle runs. In the midst of one it would be a distorted
    // scale, and the node would never get its size back.
    if (state.running == 0)
        state = {0, wriggle.rest.value_or(node->scaleX()), wriggle.rest.value_or(node->scaleY())};
    // One too many is skipped, but its caller still hears that it is done.
    if (state.running == MOST_WRIGGLES) {
        if (done) done();
        return;
    }
    ++state.running;
    const float x = state.restX, y = state.restY;
    const float wide = wriggle.scaleSrc, flat = wriggle.scaleDest, step = STEP * wriggle.scaleDuration;
    Wriggle rest = wriggle;
    --rest.times;
    const auto next = [this, it = node.get(), rest, done = std::move(done)] {
        if (rest.times > 0)
            wriggleEffect(it->shared_from_this(), rest, done);
        else if (done)
            done();
    };
    if (wriggle.isPlaySound)
        send(SoundMediator::PLAY_EFFECT,
             wriggle.isTouched ? SoundMediator::TOUCH_FARM_OBJECT : SoundMediator::BECKON);
    // With the defaults a node of scale 1 goes to 1.1 by 0.9, then to 0.9 by 1.1 and back, 0.1
    // seconds each. The count falls before the pause, so a resting node doesn't use up the limit.
    node->run(action::sequence({
        action::scaleTo(x * wide, y * flat, step),
        action::scaleTo(x * flat, y * wide, step),
        action::scaleTo(x, y, step),
        action::callback([this, it = node.get()] { --wriggling_[it->weak_from_this()].running; }),
        action::delay(wriggle.pause),
        action::callback(next),
    }));
}

}
