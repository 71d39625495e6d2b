/*
 * Blends the map's light from one part of the day to the next and draws the glow of the lamps.
 * `setPart` takes the present light as the start, `pass` moves `now_` towards the light of the new
 * part, and `draw` follows the lamp brightness in it.
 */
#include "lanholm/farm/DayLight.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"

namespace Lanholm {

namespace {

constexpr float SECONDS_OF_CHANGE = 3;
constexpr float GLOW = 1.8f;      // how many times as large as a lamp its glow is
constexpr uint8_t TWILIGHT = 110; // how bright the lamps are at sunset and dawn
constexpr engine::Color LAMPLIGHT{255, 224, 170};

}

Light DayLight::lightOf(DayPart part) {
    switch (part) {
    case BACK_GROUND_MORNING: return {{}, {}, {176, 236, 96, 50}, 0};
    case BACK_GROUND_DAY: return {};
    case BACK_GROUND_SUNSET: return {{255, 226, 208}, {255, 238, 222}, {250, 226, 104, 84}, TWILIGHT};
    case BACK_GROUND_NIGHT: return {{146, 164, 228}, {230, 236, 255}, {40, 92, 110, 140}, 255};
    case BACK_GROUND_DAWN: return {{238, 216, 244}, {252, 240, 252}, {170, 206, 150, 84}, TWILIGHT};
    }
    return {};
}

void DayLight::setPart(DayPart part) {
    if (part_ == part) return;
    part_ = part;
    // Starting from the present light rather than the old part's avoids a jump when a change
    // interrupts another.
    from_ = now_;
    changed_ = 0;
}

void DayLight::pass(float seconds) {
    changed_ = std::min(1.0f, changed_ + seconds / SECONDS_OF_CHANGE);
    const auto between = [&](uint8_t a, uint8_t b) {
        // The difference is an int, so a channel can fall as well as rise. Halfway from day to
        // night, the lamps go from 0 to 127.5, rounded to 128.
        return static_cast<uint8_t>(std::lround(a + (b - a) * changed_));
    };
    const auto mixed = [&](engine::Color a, engine::Color b) {
        return engine::Color{between(a.r, b.r), between(a.g, b.g), between(a.b, b.b), between(a.a, b.a)};
    };
    const Light to = coming();
    now_ = {mixed(from_.tint, to.tint), mixed(from_.petTint, to.petTint), mixed(from_.grass, to.grass),
            between(from_.lamps, to.lamps)};
}

// Stretches the lamp brightness from 110..255 to 0..255: 110 or less gives 0, and 182 gives 126.
int DayLight::night() const { return std::max(now_.lamps - TWILIGHT, 0) * 255 / (255 - TWILIGHT); }

void DayLight::draw(engine::Canvas& canvas) {
    if (!isDark()) return;
    const engine::Canvas::Scope glowing(canvas, {}, now_.lamps);
    const engine::PicturePtr glow = engine::pictures().get("farm/fx/lamplight");
    const engine::Rect seen = canvas.visibleBox();
    for (const Looks::Lamp& lamp : lamps) {
        const float size = lamp.size * GLOW;
        // Centres the glow on the lamp: size 10 at (50, 50) covers 18 by 18 from (41, 41).
        const engine::Rect to{lamp.at - engine::Point{size, size} / 2, {size, size}};
        if (to.meets(seen))
            canvas.draw(*glow, {{}, glow->size()}, to, LAMPLIGHT, engine::Canvas::Blend::ADDITIVE);
    }
}

}
