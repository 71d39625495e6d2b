/*
 * Adds the copies of the animation to a node, turned evenly around the circle, and lets each
 * remove itself when it has played.
 */
#include "game/ui/effects/BombEffect.h"

#include "engine/Action.h"
#include "lanholm/pim/PimObject.h"

namespace game {

void BombEffect::playWithCallback(engine::Node& base, std::function<void()> done, int times) const {
    // Without copies nothing plays and `done` is never called.
    for (int i = 1; i <= objCount; ++i) {
        const auto copy = base.add(Lanholm::PimObject::create(fileName), zOrder);
        copy->setPosition(position);
        copy->setScale(scale);
        // Ten copies stand at 36, 72 and so on up to 360 degrees.
        copy->setRotation(360.0f / static_cast<float>(objCount) * static_cast<float>(i));
        const auto finish = [weak = std::weak_ptr(copy), done = i == objCount ? done : nullptr] {
            const auto then = done; // this function ends with the copy
            weak.lock()->removeFromParent();
            if (then) then();
        };
        copy->playWithCallback(finish, times);
    }
}

void BombEffect::playLoop(engine::Node& base, float interval) const {
    play(base);
    // The effect is copied because it is often a temporary that is gone before the next burst.
    const auto again = [burst = *this, &base] { burst.play(base); };
    base.run(action::repeatAction(action::sequence({action::delay(interval), action::callback(again)})));
}

}
