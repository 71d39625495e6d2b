#include "game/ui/effects/EffectManager.h"

#include "engine/Action.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/BombEffect.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using engine::NodePtr;
using engine::Point;

namespace {

constexpr int MOST_WRIGGLES = 6; // of one thing at a time
constexpr float STEP = 0.1f;

constexpr Point FIREWORKS[] = {{120, 280}, {300, 100}, {400, 290}, {160, 150}};
struct Flower {
    Point at;
    bool mirrored;
};
constexpr Flower FLOWERS[] = {{{500, 30}, false}, {{-20, 30}, true}, {{500, 170}, false}, {{-20, 170}, true}};

}

void EffectManager::fireBombEffect(const NodePtr& node, int times) const {
    if (!node) return;
    std::vector<engine::Action> steps;
    for (const Point at : FIREWORKS) {
        steps.push_back(action::delay(0.2f));
        steps.push_back(action::callback([to = node.get(), at, times] {
            BombEffect{.fileName = "effect/animation/pet/firework.pim", .position = at}.play(*to, times);
        }));
    }
    node->run(action::sequence(steps));
}

void EffectManager::flowerEffect(const NodePtr& node, int times) const {
    if (!node) return;
    std::vector<engine::Action> steps;
    for (const Flower& flower : FLOWERS) {
        steps.push_back(action::delay(0.5f));
        steps.push_back(action::callback([to = node.get(), flower, times] {
            const auto pim = to->add(Lanholm::PimObject::create("effect/animation/pet/flower.pim"));
            pim->setPosition(flower.at);
            pim->setScale(flower.mirrored ? -1.0f : 1.0f, 1);
            pim->playAndRemoveSelf(times);
        }));
    }
    node->run(action::sequence(steps));
}

void EffectManager::wriggleEffect(const NodePtr& node, const Wriggle& wriggle, Done done) {
    if (!node) return;
    std::erase_if(wriggling_, [](const auto& known) { return known.first.expired(); });
    Wriggling& state = wriggling_[node];
    if (state.running == 0) state = {0, node->scaleX(), node->scaleY()};
    if (state.running == MOST_WRIGGLES) {
        if (done) done();
        return;
    }
    ++state.running;
    const float x = state.restX, y = state.restY;
    const auto next = [this, it = node.get(), wriggle, done = std::move(done)] {
        if (wriggle.times > 1)
            wriggleEffect(it->shared_from_this(), {wriggle.times - 1, wriggle.pause, wriggle.isPlaySound},
                          done);
        else if (done)
            done();
    };
    if (wriggle.isPlaySound) send(SoundMediator::PLAY_EFFECT, SoundMediator::TOUCH_FARM_OBJECT);
    node->run(action::sequence({
        action::scaleTo(x * 1.1f, y * 0.9f, STEP),
        action::scaleTo(x * 0.9f, y * 1.1f, STEP),
        action::scaleTo(x, y, STEP),
        action::callback([this, it = node.get()] { --wriggling_[it->weak_from_this()].running; }),
        action::delay(wriggle.pause),
        action::callback(next),
    }));
}

}
