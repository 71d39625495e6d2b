/*
 * Emits particles at a steady rate, moves them and draws them as tinted, spinning pictures. While
 * the node is on the stage, a callback held by frames_ runs step for each frame, which ages the
 * living particles, drops the expired ones and then emits new ones. Random values are drawn once,
 * at emission; size, colour and turn are worked out from the age when drawing.
 */
#include "engine/Particles.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"

#include <numbers>

namespace engine {

using Tone = ParticleSettings::Tone;

static constexpr float DEGREE = std::numbers::pi_v<float> / 180;

static float chance(ParticleSettings::Varied v) {
    // Without variance the shared random generator isn't advanced. The variance mustn't be
    // negative, as the distribution needs its lower bound first.
    if (v.variance == 0) return v.value;
    return v.value + std::uniform_real_distribution<float>(-v.variance, v.variance)(Engine::get().random());
}

static Tone chance(const Tone& tone, const Tone& variance) {
    return {chance({tone.r, variance.r}), chance({tone.g, variance.g}), chance({tone.b, variance.b}),
            chance({tone.a, variance.a})};
}

static Color between(const Tone& from, const Tone& to, float t) {
    const auto channel = [t](float a, float b) {
        // Clamped only after mixing, since a variance can push a tone outside 0 to 1: from 1.2 to
        // 0.8, the channel stays full until t = 0.5.
        return uint8_t(std::lround(std::clamp(a + (b - a) * t, 0.f, 1.f) * 255));
    };
    return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), channel(from.a, to.a)};
}

std::optional<ParticleSettings> ParticleSettings::preset(std::string_view type) {
    static constexpr std::string_view GLOWING[] = {"fire", "sun", "galaxy", "meteor", "spiral"};
    static constexpr std::string_view PLAIN[] = {"fireworks", "flower", "smoke", "rain", "snow"};
    ParticleSettings settings;
    // The types differ only in their blending; the other settings keep their defaults.
    settings.additive = std::ranges::find(GLOWING, type) != std::end(GLOWING);
    if (!settings.additive && std::ranges::find(PLAIN, type) == std::end(PLAIN)) return std::nullopt;
    return settings;
}

Particles::Particles(ParticleSettings s)
    : Node(Placing::ORIGIN)
    , settings(s) {
    setPicture("effect/dot");
}

void Particles::setPicture(std::string_view key) { picture_ = pictures().get(key); }

void Particles::entered() {
    frames_ = Engine::get().eachFrame([this](float seconds) { step(seconds); });
}

// Living particles are kept and go on from the same state when the node returns.
void Particles::exited() { frames_.reset(); }

void Particles::step(float seconds) {
    for (Particle& p : particles_) move(p, seconds);
    std::erase_if(particles_, [](const Particle& p) { return p.age >= p.life; });

    time_ += seconds;
    // After the emission time, the particles still alive go on moving until they expire.
    if (settings.duration >= 0 && time_ > settings.duration) return;
    // Carries fractions over: at 50 per second and 60 frames per second, 0.83 is due after the
    // first frame and 1.67 after the second, which emits one and leaves 0.67. The cap limits the
    // burst after a long frame.
    due_ = std::min(due_ + settings.emissionRate * seconds, float(settings.total));
    for (; due_ >= 1; --due_) {
        // What is due is used up even when there is no room, so no backlog builds up.
        if (int(particles_.size()) < settings.total) emit();
    }
}

void Particles::emit() {
    const ParticleSettings& s = settings;
    const float angle = chance(s.angle) * DEGREE, speed = chance(s.speed);
    particles_.push_back({
        .source = toWorld(Point{}),
        .offset = {chance({0, s.positionVariance.x}), chance({0, s.positionVariance.y})},
        .velocity = Point{std::cos(angle), std::sin(angle)} * speed,
        .age = 0,
        .life = chance(s.life),
        .startSize = chance(s.startSize),
        .spin = chance({0, s.endSpinVariance}),
        .radial = chance(s.radialAccel),
        .tangential = chance(s.tangentialAccel),
        .from = chance(s.startColor, s.startColorVariance),
        .to = chance(s.endColor, s.endColorVariance),
    });
}

void Particles::move(Particle& p, float seconds) const {
    const float distance = p.offset.length();
    // A particle exactly at its spawn point has no direction away from it, so both accelerations
    // are zero there.
    const Point away = distance > 0 ? p.offset / distance : Point{};
    const Point left{-away.y, away.x};
    p.velocity += (settings.gravity + away * p.radial + left * p.tangential) * seconds;
    p.offset += p.velocity * seconds;
    p.age += seconds;
}

void Particles::draw(Canvas& canvas) {
    const Transform fromWorld = toWorld().inverse();
    const auto blend = settings.additive ? Canvas::Blend::ADDITIVE : Canvas::Blend::NORMAL;
    const Rect whole{{}, picture_->size()};
    const float shape = whole.size.height / whole.size.width;
    for (const Particle& p : particles_) {
        const float t = p.age / p.life;
        // Rounded to whole points, because a picture is rasterised for each size.
        const float width = std::round(p.startSize + (settings.endSize - p.startSize) * t);
        if (width < 1) continue;
        // Only the source is a world point; the offset is already in the node's own axes. That
        // leaves particles behind when the emitter moves.
        const Point at = fromWorld * p.source + p.offset;
        const float c = std::cos(p.spin * t * DEGREE), s = std::sin(p.spin * t * DEGREE);
        // Ends with each pass, so the turns don't add up. The picture is centred on the origin and
        // thus spins about its middle.
        const Canvas::Scope place(canvas, {c, s, -s, c, at.x, at.y});
        const Size size{width, width * shape};
        canvas.draw(*picture_, whole, {{-size.width / 2, -size.height / 2}, size}, between(p.from, p.to, t),
                    blend);
    }
}

}
