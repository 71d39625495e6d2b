#include "game/lib/chance.h"

#include "engine/Engine.h"

namespace game {

float chance::between(float from, float to) {
    return std::uniform_real_distribution(from, to)(engine::Engine::get().random());
}

int chance::between(int from, int to) {
    return std::uniform_int_distribution(from, to)(engine::Engine::get().random());
}

bool chance::comes(float share) { return between(0.0f, 1.0f) < share; }

float chance::side() { return comes(0.5f) ? 1.0f : -1.0f; }

}
