#include "game/ui/effects/BombEffect.h"

#include "engine/Action.h"
#include "lanholm/pim/PimObject.h"

namespace game {

void BombEffect::play(engine::Node& base, int times) const {
    for (int i = 1; i <= objCount; ++i) {
        const auto copy = base.add(Lanholm::PimObject::create(fileName), zOrder);
        copy->setPosition(position);
        copy->setScale(scale);
        copy->setRotation(360.0f / static_cast<float>(objCount) * static_cast<float>(i));
        copy->playAndRemoveSelf(times);
    }
}

void BombEffect::playLoop(engine::Node& base, float interval) const {
    play(base);
    const auto again = [burst = *this, &base] { burst.play(base); };
    base.run(action::repeatAction(action::sequence({action::delay(interval), action::callback(again)})));
}

}
