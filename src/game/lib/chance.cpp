/*
 * Draws from the engine's shared random generator, on which the calls depend in their order.
 */
#include "game/lib/chance.h"

#include "engine/Engine.h"

namespace game {

float chance::between(float from, float to) {
    return std::uniform_real_distribution(from, to)(engine::Engine::get().random());
}

int chance::between(int from, int to) {
    return std::uniform_int_distribution(from, to)(engine::Engine::get().random());
}

// The draw is never below 0, so with the strict comparison a probability of 0 never succeeds.
bool chance::roll(float probability) { return between(0.0f, 1.0f) < probability; }

float chance::side() { return roll(0.5f) ? 1.0f : -1.0f; }

}
