#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Instrument;

// A piece of music or a short sound, written out: who plays, and which notes when.
struct Tune {
    struct Voice {
        const Instrument* instrument = nullptr;
        float volume = 1;
        float side = 0; // -1 left .. 1 right
        int octave = 0;
        float attack = 0; // seconds; 0 leaves the instrument's own, as with fade
        float fade = 0;
        float tremble = 0; // times a second
        float size = 1;    // of the throat that sings
        float rough = 0;
        std::string says; // the vowels it sings
    };
    struct Note {
        int voice = 0;
        double start = 0; // seconds, as length
        double length = 0;
        float loudness = 1;
        std::vector<float> pitches; // semitones, 60 is the middle c; several: it slides from one to the next
    };

    std::vector<Voice> voices;
    std::vector<Note> notes;
    double barsEnd = 0; // seconds
    float volume = 1;
    float room = 0;     // how much the walls answer
    bool loops = false; // what rings on at the end goes on at the beginning
};

// What is wrong in a tune, beginning with "file:line: ".
struct TuneError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads the text of a .tune file; assets/sound/README.md tells how to write one.
Tune parseTune(std::string_view text, const std::string& file);

}
