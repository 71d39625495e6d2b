#include "lanholm/farm/DayLight.h"

#include "engine/Canvas.h"

namespace Lanholm {

namespace {

constexpr float SECONDS_OF_CHANGE = 3;

engine::Color lightOf(DayPart part) {
    switch (part) {
    case BACK_GROUND_MORNING: return {255, 240, 190, 34};
    case BACK_GROUND_DAY: return {255, 255, 255, 0};
    case BACK_GROUND_SUNSET: return {255, 132, 60, 66};
    case BACK_GROUND_NIGHT: return {28, 34, 98, 112};
    case BACK_GROUND_DAWN: return {120, 112, 190, 70};
    }
    return {};
}

}

void DayLight::setPart(DayPart part) {
    if (part_ == part) return;
    part_ = part;
    from_ = now_;
    changed_ = 0;
}

void DayLight::pass(float seconds) {
    changed_ = std::min(1.0f, changed_ + seconds / SECONDS_OF_CHANGE);
    const engine::Color to = lightOf(part_);
    const auto between = [&](uint8_t a, uint8_t b) {
        return static_cast<uint8_t>(std::lround(a + (b - a) * changed_));
    };
    now_ = {between(from_.r, to.r), between(from_.g, to.g), between(from_.b, to.b), between(from_.a, to.a)};
}

void DayLight::draw(engine::Canvas& canvas) {
    if (now_.a > 0) canvas.fill(canvas.visibleBox(), now_);
}

}
