#pragma once
#include "engine/sound/Tune.h"

#include <cstdint>

namespace engine {

// The output sample rate in hertz.
constexpr int SOUND_RATE = 32000;

double soundingSeconds(const Tune& tune);

// Renders the tune to interleaved stereo samples, loudness-normalised and then scaled by the tune's volume.
std::vector<int16_t> render(const Tune& tune, int rate);

}
