#include "lanholm/farm/DayLight.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"

namespace Lanholm {

namespace {

constexpr float SECONDS_OF_CHANGE = 3;

}

DayLight::Light DayLight::lightOf(DayPart part) {
    switch (part) {
    case BACK_GROUND_MORNING: return {{255, 240, 190, 34}, 0};
    case BACK_GROUND_DAY: return {{255, 255, 255, 0}, 0};
    case BACK_GROUND_SUNSET: return {{255, 132, 60, 66}, 70};
    case BACK_GROUND_NIGHT: return {{28, 34, 98, 112}, 255};
    case BACK_GROUND_DAWN: return {{120, 112, 190, 70}, 120};
    }
    return {};
}

void DayLight::setPart(DayPart part) {
    if (part_ == part) return;
    part_ = part;
    from_ = now_;
    changed_ = 0;
}

void DayLight::pass(float seconds) {
    changed_ = std::min(1.0f, changed_ + seconds / SECONDS_OF_CHANGE);
    const auto between = [&](uint8_t a, uint8_t b) {
        return static_cast<uint8_t>(std::lround(a + (b - a) * changed_));
    };
    const Light next = lightOf(part_);
    const engine::Color from = from_.color, to = next.color;
    now_ = {{between(from.r, to.r), between(from.g, to.g), between(from.b, to.b), between(from.a, to.a)},
            between(from_.lamps, next.lamps)};
}

void DayLight::draw(engine::Canvas& canvas) {
    if (now_.color.a > 0) canvas.fill(canvas.visibleBox(), now_.color);
    if (!isDark()) return;
    const engine::Canvas::Scope glowing(canvas, {}, now_.lamps);
    const engine::PicturePtr glow = engine::pictures().get("farm/fx/lamplight");
    const engine::Rect seen = canvas.visibleBox();
    for (const Looks::Lamp& lamp : lamps) {
        const engine::Rect to{lamp.at - engine::Point{lamp.size, lamp.size} / 2, {lamp.size, lamp.size}};
        if (to.meets(seen)) canvas.draw(*glow, {{}, glow->size()}, to, {}, engine::Canvas::Blend::ADDITIVE);
    }
}

}
