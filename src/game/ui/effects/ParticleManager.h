#pragma once
#include <memory>
#include <string>

namespace engine {
class Particles;
}

namespace game {

// Dust, petals and sparks, set up by a TableText each: assets/effect/pinkDust.txt.
namespace ParticleManager {

// "effect/pinkDust". Null when there is no such file or it has a mistake, which is logged.
std::shared_ptr<engine::Particles> createParticleFromTableFile(const std::string& name);

}

}
