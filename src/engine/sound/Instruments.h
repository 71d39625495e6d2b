#pragma once
#include "engine/sound/Tune.h"

namespace engine {

const Instrument* findInstrument(std::string_view name);
std::string instrumentNames();

// How long a note is heard, with what rings on after its written length.
double soundingSeconds(const Tune::Voice& voice, const Tune::Note& note);

// One note in mono, its loudest moment at 1.
std::vector<float> playNote(const Tune::Voice& voice, const Tune::Note& note, int rate);

}
