/*
 * Runs a particle system at 64 frames a second, a step that binary fractions hold exactly, and
 * counts what lives.
 */
#include "engine/Particles.h"

#include "engine/Engine.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Particles, AreBornInTimeAndDie) {
    Engine engine{{.headless = true, .assets = "assets"}};
    ParticleSettings settings = *ParticleSettings::preset("snow");
    EXPECT_FALSE(settings.additive);
    EXPECT_TRUE(ParticleSettings::preset("fire")->additive);
    EXPECT_FALSE(ParticleSettings::preset("hail"));
    settings.total = 30;
    settings.emissionRate = 10;
    settings.life = {1, 0};
    settings.duration = 5;
    const auto snow = engine.root().add(make<Particles>(settings));
    const auto pass = [&](double seconds) {
        for (int i = 0; i < seconds * 64; ++i) engine.frame(1 / 64.);
    };
    // Ten births a second and a life of one second level off at ten particles.
    pass(3);
    EXPECT_NEAR(float(snow->alive()), 10, 1);
    snow->settings.emissionRate = 1000;
    pass(1);
    EXPECT_EQ(snow->alive(), 30u) << "never more than there may be";
    // Seven seconds have now passed: births stopped after five, and the last particles died a
    // second later.
    pass(3);
    EXPECT_EQ(snow->alive(), 0u);
}
