#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Instrument;

// The score of a piece of music or a sound effect: voices and their notes.
struct Tune {
    struct Voice {
        const Instrument* instrument = nullptr;
        float volume = 1;
        float side = 0; // pan: -1 left .. 1 right
        int octave = 0;
        float attack = 0; // seconds; 0 leaves the instrument's own, as with fade
        float fade = 0;
        float tremble = 0; // hertz
        float size = 1;    // of the vocal tract
        float rough = 0;
        bool pedal = false; // its strings ring until the chord changes
        std::string says;   // the vowels it sings
    };
    struct Note {
        int voice = 0;
        double start = 0; // in seconds, like `length`
        double length = 0;
        float loudness = 1;
        std::vector<float> pitches; // semitones, 60 is the middle c; several: it slides from one to the next
    };

    std::vector<Voice> voices;
    std::vector<Note> notes;
    double barsEnd = 0; // when the last bar ends, in seconds
    float volume = 1;
    float room = 0;           // amount of reverb
    bool loops = false;       // the tail wraps round to the beginning
    bool jingle = false;      // the music is turned down while it plays
    std::vector<float> again; // other pitches, semitones above its own, for when it is soon heard again
};

// A syntax error in a tune; the message begins with "file:line: ".
struct TuneError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

Tune transpose(Tune tune, float semitones);

// Parses a .tune file; assets/sound/README.md describes the format.
Tune parseTune(std::string_view text, const std::string& file);

}
