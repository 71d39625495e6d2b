#pragma once
#include "engine/sound/Tune.h"

namespace engine {

const Instrument* findInstrument(std::string_view name);
std::string instrumentNames();

// A note's length including its release.
double soundingSeconds(const Tune::Voice& voice, const Tune::Note& note);

// Renders one note in mono, normalised to a peak of 1.
std::vector<float> playNote(const Tune::Voice& voice, const Tune::Note& note, int rate);

}
