#pragma once
#include "engine/sound/Tune.h"

#include <cstdint>

namespace engine {

// Samples a second that the game plays: enough for all that a farm sounds like.
constexpr int SOUND_RATE = 32000;

double soundingSeconds(const Tune& tune);

// The whole tune as stereo samples, left and right in turn. All tunes come out equally loud, but for the
// volume that they ask for.
std::vector<int16_t> render(const Tune& tune, int rate);

}
