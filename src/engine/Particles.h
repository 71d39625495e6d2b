#pragma once
#include "common/Token.h"
#include "engine/Node.h"
#include "engine/Pictures.h"

#include <optional>

namespace engine {

// The parameters of a particle emitter. Each particle varies by up to plus or minus the variance.
struct ParticleSettings {
    struct Varied {
        float value = 0, variance = 0;
    };
    struct Tone { // each 0 to 1
        float r = 1, g = 1, b = 1, a = 1;
    };

    int total = 100;                     // at a time
    float emissionRate = 50;             // per second
    float duration = -1;                 // seconds of emission; below 0: for ever
    Varied angle{90, 10};                // 0 to the right, 90 up
    Varied speed{60, 20};                // points per second
    Varied life{2, 0.5f};                // seconds
    Varied startSize{12, 4};             // points
    float endSize = 4;                   // points
    float endSpinVariance = 0;           // degrees over a lifetime
    Varied radialAccel, tangentialAccel; // away from the spawn point, and to the left of that
    Point gravity, positionVariance;
    Tone startColor, startColorVariance{0, 0, 0, 0};
    Tone endColor{1, 1, 1, 0}, endColorVariance{0, 0, 0, 0};
    bool additive = false;

    // "fire", "fireworks", "sun", "galaxy", "flower", "meteor", "spiral", "smoke", "rain" or "snow": what a
    // settings file starts from.
    static std::optional<ParticleSettings> preset(std::string_view type);
};

// A particle emitter for sparks, dust or petals. Emitted particles don't follow it when it moves.
class Particles : public Node {
public:
    explicit Particles(ParticleSettings settings);

    ParticleSettings settings;
    void setPicture(std::string_view key); // default: a soft round dot
    size_t alive() const { return particles_.size(); }

protected:
    void draw(Canvas& canvas) override;
    void entered() override;
    void exited() override;

private:
    struct Particle {
        Point source; // the emitter's screen position at spawn
        Point offset, velocity;
        float age, life;
        float startSize, spin, radial, tangential;
        ParticleSettings::Tone from, to;
    };
    void step(float seconds);
    void emit();
    void move(Particle& p, float seconds) const;

    PicturePtr picture_;
    std::vector<Particle> particles_;
    float time_ = 0, due_ = 0;
    common::Token frames_;
};

}
