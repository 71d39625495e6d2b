/*
 * Synthesises single notes as samples between -1 and 1. playNote sizes a zeroed buffer with
 * soundingSeconds, lets the play() overload for the instrument's kind fill it, has shape() fade
 * both ends, and scales the result to a peak of 1. The overloads therefore needn't care about
 * their absolute loudness. They share the Stage, which tells them the pitch at each sample, and
 * most update slow parameters once per block of STEP samples. Winds, voices and grains read their
 * tones from one-turn wave tables.
 */
#include "engine/sound/Instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <numeric>
#include <span>
#include <variant>

namespace engine {
namespace {

constexpr float TWO_PI = 2 * std::numbers::pi_v<float>;
constexpr int STEP = 32; // samples between updates of slowly changing parameters

// Percussion: decaying partials.
struct Struck {
    struct Partial {
        float ratio, gain, seconds; // frequency as a multiple of the note's; decay time at middle C
    };
    std::array<Partial, 6> partials;
    float knock = 0;     // noise of the mallet
    float drop = 0;      // pitch drop of a drum, in semitones
    bool damped = false; // stops with the note; others ring freely
};

// A plucked string (Karplus-Strong).
struct Plucked {
    float seconds;
    float softness;  // 0 bright .. 0.5 dull
    float place;     // the plucking position, as a fraction of the string
    float fingertip; // hertz above which the soft finger mutes overtones
};

// Winds, bows and reeds: sustained harmonics.
struct Blown {
    std::array<float, 10> harmonics;
    float vibrato = 0; // semitones
    float breath = 0;
    float chorus = 0; // detuning of three unison voices, in semitones
};

// Formant synthesis of vowels: sheep, wolves and people.
struct Vocal {
    const char* says;
    float tremble; // hertz
    float shake;   // depth of the tremble
    float rough;
    float size;
};

// Air, brushes and sand: band-passed noise.
struct Noise {
    float width;   // bandwidth: 0 narrow .. 1 wide
    float seconds; // decay time; 0: lasts as long as the note
};

// Granular synthesis: bubbles, sparks.
struct Grains {
    float perSecond;
    float seconds; // per grain
    float rise;    // semitones
    float noise;
};

using Kind = std::variant<Struck, Plucked, Blown, Vocal, Noise, Grains>;

}

struct Instrument {
    std::string_view name;
    float attack; // seconds, like `fade`
    // Counts only for kinds that stop with the note; freely ringing ones get a short fixed fade in
    // shape().
    float fade;
    Kind kind;
};

namespace {

const Instrument INSTRUMENTS[] = {
    {"marimba", 0.001F, 0.2F, Struck{{{{1, 1, 1.1F}, {3.9F, 0.22F, 0.3F}, {9.2F, 0.08F, 0.1F}}}, 0.12F}},
    {"wood", 0.001F, 0.1F, Struck{{{{1, 1, 0.16F}, {2.6F, 0.5F, 0.09F}, {4.4F, 0.25F, 0.05F}}}, 0.3F}},
    {"musicbox", 0.001F, 0.3F,
     Struck{
         {{{1, 1, 2.4F}, {2, 0.12F, 1.4F}, {4.02F, 0.16F, 0.8F}, {6.27F, 0.12F, 0.4F}, {10.1F, 0.04F, 0.1F}}},
         0.04F}},
    {"bell", 0.001F, 0.5F,
     Struck{{{{1, 1, 3},
              {2.01F, 0.5F, 2},
              {2.4F, 0.25F, 1.4F},
              {3.01F, 0.25F, 1},
              {4.5F, 0.15F, 0.6F},
              {6.7F, 0.08F, 0.3F}}}}},
    {"piano", 0.003F, 0.18F,
     Struck{{{{1, 1, 3.6F},
              {2.001F, 0.42F, 2.6F},
              {3.004F, 0.22F, 1.8F},
              {4.01F, 0.1F, 1.2F},
              {5.02F, 0.06F, 0.8F},
              {6.04F, 0.03F, 0.5F}}},
            0.05F,
            0,
            true}},
    {"bass", 0.008F, 0.08F,
     Struck{{{{1, 1, 1.6F}, {2, 0.7F, 1.2F}, {3, 0.4F, 0.8F}, {4, 0.2F, 0.5F}}}, 0.02F, 0, true}},
    {"drum", 0.001F, 0.1F, Struck{{{{1, 1, 0.35F}, {1.6F, 0.3F, 0.18F}, {2.3F, 0.12F, 0.1F}}}, 0.15F, 9}},
    {"guitar", 0.001F, 0.15F, Plucked{3.2F, 0.32F, 0.22F, 2000}},
    {"harp", 0.001F, 0.5F, Plucked{6, 0.45F, 0.4F, 1300}},
    {"ukulele", 0.001F, 0.1F, Plucked{1.1F, 0.4F, 0.3F, 2000}},
    {"flute", 0.05F, 0.09F, Blown{{1, 0.42F, 0.2F, 0.08F, 0.04F, 0.02F, 0.01F}, 0.14F, 0.05F}},
    {"whistle", 0.02F, 0.05F, Blown{{1, 0.04F, 0.02F}, 0.1F, 0.03F}},
    {"clarinet", 0.04F, 0.08F,
     Blown{{1, 0.05F, 0.5F, 0.04F, 0.22F, 0.03F, 0.1F, 0.02F, 0.05F}, 0.06F, 0.02F}},
    {"accordion", 0.05F, 0.1F, Blown{{1, 0.6F, 0.45F, 0.3F, 0.2F, 0.14F, 0.1F, 0.06F}, 0, 0.01F, 0.09F}},
    {"strings", 0.18F, 0.35F, Blown{{1, 0.5F, 0.33F, 0.2F, 0.14F, 0.09F, 0.06F, 0.04F}, 0.08F, 0.01F, 0.1F}},
    {"sheep", 0.01F, 0.12F, Vocal{"meeeh", 9, 0.45F, 0.15F, 1}},
    {"wolf", 0.03F, 0.25F, Vocal{"uoou", 5, 0.05F, 0.1F, 1}},
    {"choir", 0.15F, 0.3F, Vocal{"a", 5, 0.06F, 0.04F, 1}},
    {"wind", 0.05F, 0.15F, Noise{0.35F, 0}},
    {"brush", 0.004F, 0.03F, Noise{0.8F, 0.16F}},
    {"shaker", 0.012F, 0.02F, Noise{0.5F, 0.07F}},
    {"bubbles", 0.02F, 0.1F, Grains{14, 0.07F, 9, 0}},
    {"sparks", 0.02F, 0.1F, Grains{12, 0.012F, 0, 0.8F}},
};

// Pitches are numbered as in MIDI: 69 is A at 440 Hz, 12 steps make an octave, and 60, middle C,
// gives 261.6 Hz. Fractions are fine.
float hertz(float pitch) { return 440 * std::exp2((pitch - 69) / 12); }

// A seeded random generator, so that the same note always sounds the same.
class Random {
public:
    explicit Random(float seed = 0)
        : state_(0x5eed + uint32_t(seed) * 7919) {}
    float operator()() { // -1 .. 1
        state_ = state_ * 1664525U + 1013904223U;
        // The factor is about 1 / 2^31, which maps a signed 32-bit number to -1 .. 1.
        return float(int32_t(state_)) * 4.6566e-10F;
    }

private:
    uint32_t state_;
};

// A resonator with two poles. Its past samples survive a call of tune(), so it can be retuned in
// the middle of a note without a restart.
class BandPass {
public:
    void tune(float frequency, float width, int rate) {
        // The nearer the radius is to 1, the longer the filter rings and the narrower its band.
        // The gain shrinks along with it, so that the peak stays near 1 whatever the width.
        float radius = std::exp(-width * std::numbers::pi_v<float> / float(rate));
        a_ = 2 * radius * std::cos(TWO_PI * std::min(frequency, 0.45F * float(rate)) / float(rate));
        b_ = -radius * radius;
        gain_ = (1 - radius * radius) * 0.5F;
    }
    float operator()(float in) {
        float out = gain_ * (in - before2_) + a_ * out1_ + b_ * out2_;
        before2_ = before1_;
        before1_ = in;
        out2_ = out1_;
        return out1_ = out;
    }

private:
    float a_ = 0, b_ = 0, gain_ = 0;
    float before1_ = 0, before2_ = 0, out1_ = 0, out2_ = 0;
};

// The rendering context of one note, shared by all kinds of instruments.
struct Stage {
    const Tune::Voice& voice;
    const Tune::Note& note;
    int rate;
    std::vector<float>& out;

    float seconds(size_t sample) const { return float(sample) / float(rate); }

    // Glides smoothly from pitch to pitch.
    float pitchAt(size_t sample) const {
        const auto& pitches = note.pitches;
        if (pitches.size() == 1) return pitches[0];
        // The cap just below 1 keeps from + 1 inside the list and practically holds the last pitch
        // while the note fades. With pitches 60, 64 and 67, a quarter of the length gives way =
        // 0.5, half of the first glide, so 62.
        float way = std::min(seconds(sample) / float(note.length), 0.9999F) * float(pitches.size() - 1);
        size_t from = size_t(way);
        float share = way - float(from);
        share = share * share * (3 - 2 * share);
        return pitches[from] + (pitches[from + 1] - pitches[from]) * share;
    }
};

// Each partial is a point that circles the origin: one complex multiplication per sample turns and
// shrinks it, which saves a sine per partial. The imaginary part is heard, since it starts at 0
// and so without a click.
void play(const Struck& kind, const Stage& stage) {
    constexpr size_t COUNT = 6;
    float real[COUNT], imaginary[COUNT] = {}, turnReal[COUNT] = {}, turnImaginary[COUNT] = {}, decay[COUNT];
    float pitch = stage.pitchAt(0);
    for (size_t k = 0; k < COUNT; ++k) {
        const auto& partial = kind.partials[k];
        bool audible = partial.gain > 0 && hertz(pitch) * partial.ratio < 0.45F * float(stage.rate);
        real[k] = audible ? partial.gain : 0;
        // High notes are short.
        float seconds = std::max(partial.seconds, 0.01F) * std::exp2((60 - pitch) / 24);
        // exp(-6.9) is about 0.001, so a partial has dropped by 60 dB after its time. Two octaves
        // above middle C that time is halved: 1.1 seconds become 0.55 at pitch 84.
        decay[k] = std::exp(-6.9F / (seconds * float(stage.rate)));
    }
    bool slides = stage.note.pitches.size() > 1 || kind.drop > 0;
    Random random;
    float knock = kind.knock, knockDecay = std::exp(-1 / (0.004F * float(stage.rate)));
    for (size_t i = 0; i < stage.out.size(); i += STEP) {
        if (i == 0 || slides) {
            // A drum with a drop of 9 begins 9 semitones above its note and is still 3.3 above it
            // after 30 ms.
            float now = stage.pitchAt(i) + kind.drop * std::exp(-stage.seconds(i) / 0.03F);
            for (size_t k = 0; k < COUNT; ++k) {
                float angle = TWO_PI * hertz(now) * kind.partials[k].ratio / float(stage.rate);
                turnReal[k] = std::cos(angle) * decay[k];
                turnImaginary[k] = std::sin(angle) * decay[k];
            }
        }
        size_t end = std::min(i + STEP, stage.out.size());
        for (size_t j = i; j < end; ++j) {
            float sum = knock * random();
            knock *= knockDecay;
            for (size_t k = 0; k < COUNT; ++k) {
                float next = real[k] * turnReal[k] - imaginary[k] * turnImaginary[k];
                imaginary[k] = real[k] * turnImaginary[k] + imaginary[k] * turnReal[k];
                real[k] = next;
                sum += imaginary[k];
            }
            stage.out[j] = sum;
        }
    }
}

// A delay line with low-pass feedback.
void play(const Plucked& kind, const Stage& stage) {
    // At 44100 samples per second and 440 Hz the period is 100.23. With a softness of 0.32 the
    // delay becomes 99.91, split into 99 whole samples and a share of 0.91. The pitch at the start
    // holds for the whole note.
    float frequency = hertz(stage.pitchAt(0));
    float period = float(stage.rate) / frequency;
    float delay = period - kind.softness; // the filter adds some delay too
    size_t whole = size_t(delay - 0.3F);  // leaves 0.3 to 1.3 samples to the all-pass filter, its best range
    float share = delay - float(whole);
    // One period of the force at the bridge: it jumps where the finger has let go, rounded by the fingertip.
    std::vector<float> string(whole + 1);
    Random random;
    float smooth = 0;
    const float touch = 1 - std::exp(-TWO_PI * kind.fingertip / float(stage.rate));
    for (size_t i = 0; i < 2 * string.size(); ++i) { // the first round only settles the filter
        const float along = float(i % string.size()) / float(string.size());
        // The two parts balance each other: with place = 0.22, the force is 0.78 for 22 % of the
        // string and -0.22 for the rest.
        const float force = along < kind.place ? 1 - kind.place : -kind.place;
        smooth += touch * (force + 0.1F * random() - smooth);
        string[i % string.size()] = smooth;
    }
    // Without its mean: the loop would hold an offset for as long as the note rings.
    const float mean = std::accumulate(string.begin(), string.end(), 0.0F) / float(string.size());
    for (float& value : string) value -= mean;

    float seconds = kind.seconds * std::exp2((60 - stage.pitchAt(0)) / 30);
    // Applied once per round of the loop, not per sample: at middle C, 3.2 seconds are 837 rounds,
    // so each keeps 0.992 of the level.
    float keep = std::exp(-6.9F / (seconds * frequency));
    // The rest of the delay by an all-pass filter: any other would make each pitch dull in its own way.
    const float turn = (1 - share) / (1 + share);
    float before = 0, value = 0;
    float last = 0, offset = 0;
    size_t size = string.size(), write = 0;
    for (float& out : stage.out) {
        // The string has whole + 1 places, so this is the oldest value, written that many whole
        // samples ago.
        const float now = string[(write + size - whole) % size];
        value = turn * (now - value) + before;
        before = now;
        // Mixes in the previous sample: a softness of 0.5 is a plain average. High overtones lose
        // the most, and again in every round, so the tone gets duller as it rings.
        float smoothed = value + kind.softness * (last - value);
        last = value;
        string[write] = keep * smoothed;
        offset += 0.004F * (string[write] - offset);
        out = string[write] - offset;
        if (++write == size) write = 0;
    }
}

// Samples per turn. The tables hold one more, equal to the first, so that read() can interpolate
// up to the end without wrapping.
constexpr size_t WAVE = 2048;
using Wave = std::array<float, WAVE + 1>;

const Wave& sine() {
    static const Wave wave = [] {
        Wave made{};
        for (size_t i = 0; i <= WAVE; ++i) made[i] = std::sin(TWO_PI * float(i) / WAVE);
        return made;
    }();
    return wave;
}

Wave mixHarmonics(std::span<const float> gains, size_t audible) {
    Wave wave{};
    // Harmonic h + 1 runs through the sine that many times as fast: for the third, place 1000
    // reads 3000 % 2048 = 952.
    for (size_t h = 0; h < std::min(gains.size(), audible); ++h)
        for (size_t i = 0; i <= WAVE; ++i) wave[i] += gains[h] * sine()[i * (h + 1) % WAVE];
    return wave;
}

// The phase must stay below 1, or the interpolation reads past the table. A phase of 0.25 falls on
// entry 512.
float read(const Wave& wave, float turn) { // turn: the phase, 0 .. 1
    float place = turn * WAVE;
    size_t index = size_t(place);
    return wave[index] + (place - float(index)) * (wave[index + 1] - wave[index]);
}

void play(const Blown& kind, const Stage& stage) {
    // The highest pitch of a glide decides how many harmonics fit below 0.45 of the sample rate:
    // at 44100 and pitch 96, which is 2093 Hz, there are 9.
    size_t audible =
        size_t(std::max(1.0F, 0.45F * float(stage.rate) / hertz(std::ranges::max(stage.note.pitches))));
    // Vibrato sways the overtones most, so they are mixed apart from the fundamental.
    const Wave& fundamental = sine();
    Wave overtones = mixHarmonics(kind.harmonics, audible);
    for (size_t i = 0; i <= WAVE; ++i) overtones[i] -= kind.harmonics[0] * fundamental[i];
    Random random(stage.note.pitches[0]);
    // Between 4.8 and 5.6, seeded by the pitch, so the notes of a chord needn't sway in step.
    const float vibratoRate = 5.2F + 0.4F * random(); // hertz
    int players = kind.chorus > 0 ? 3 : 1;
    float turns[3] = {0, 0.37F, 0.71F}, steps[3] = {};
    float air = 0;
    for (size_t i = 0; i < stage.out.size(); i += STEP) {
        float time = stage.seconds(i);
        // Sets in after 0.15 seconds and is full at 0.55, so short notes stay straight.
        float vibrato = kind.vibrato * std::sin(TWO_PI * vibratoRate * time) *
                        std::clamp((time - 0.15F) * 2.5F, 0.0F, 1.0F);
        // Loudness and brightness sway along with the pitch: at 0.14 semitones the fundamental
        // gains 8 % and the overtones 42 %.
        const float full = kind.harmonics[0] * (1 + 0.6F * vibrato), bright = 1 + 3 * vibrato;
        const float breath = kind.breath * (1 + 3 * std::exp(-time / 0.03F)); // begins with a puff
        // Integer division makes the offsets -1, 0 and 1 for three players, and 0 for a single
        // one.
        for (int p = 0; p < players; ++p)
            steps[p] =
                hertz(stage.pitchAt(i) + vibrato + kind.chorus * float(p - players / 2)) / float(stage.rate);
        size_t end = std::min(i + STEP, stage.out.size());
        for (size_t j = i; j < end; ++j) {
            air += 0.4F * (random() - air);
            float sum = breath * air;
            for (int p = 0; p < players; ++p) {
                sum += full * read(fundamental, turns[p]) + bright * read(overtones, turns[p]);
                turns[p] += steps[p];
                if (turns[p] >= 1) turns[p] -= 1;
            }
            stage.out[j] = sum;
        }
    }
}

struct Vowel {
    char letter;
    std::array<float, 4> formants; // hertz
    float open;
};
constexpr Vowel VOWELS[] = {{'a', {800, 1250, 2600, 3500}, 1},    {'e', {580, 1800, 2550, 3600}, 1},
                            {'i', {310, 2200, 2950, 3700}, 0.8F}, {'o', {480, 850, 2500, 3300}, 0.9F},
                            {'u', {330, 750, 2300, 3200}, 0.8F},  {'m', {240, 1000, 2100, 3000}, 0.3F},
                            {'h', {620, 1500, 2500, 3500}, 0.35F}};

Vowel mouthAt(std::string_view says, float share) {
    auto shape = [&](size_t i) {
        return *std::ranges::find(VOWELS, says[std::min(i, says.size() - 1)], &Vowel::letter);
    };
    // Each letter gets an equal part of the note. In "meeeh", a share of 0.15 gives way = 0.75:
    // the mouth is halfway from m to e, with the first formant at 410 Hz. The last letter is
    // followed by itself.
    float way = share * float(says.size());
    Vowel from = shape(size_t(way)), to = shape(size_t(way) + 1);
    // Holds a vowel for a while, then moves on to the next.
    float move = std::clamp((way - std::floor(way) - 0.5F) * 2, 0.0F, 1.0F);
    for (size_t f = 0; f < from.formants.size(); ++f)
        from.formants[f] += move * (to.formants[f] - from.formants[f]);
    from.open += move * (to.open - from.open);
    return from;
}

// A buzz of up to 40 harmonics, with some noise, goes through four band-passes side by side, one
// per formant. The voice's own text and tremble replace the instrument's, the greater roughness
// counts, and the sizes multiply.
void play(const Vocal& kind, const Stage& stage) {
    const Tune::Voice& voice = stage.voice;
    std::string_view says = voice.says.empty() ? std::string_view(kind.says) : voice.says;
    float tremble = voice.tremble > 0 ? voice.tremble : kind.tremble;
    float rough = std::max(voice.rough, kind.rough);
    float size = kind.size * voice.size;
    constexpr std::array<float, 4> GAINS{1, 1.1F, 0.8F, 0.45F}, WIDTHS{90, 130, 190, 260};

    std::array<float, 40> gains;
    for (size_t h = 0; h < gains.size(); ++h) gains[h] = 1 / std::pow(float(h + 1), 0.6F);
    // Counts the harmonics for one semitone more than the highest pitch, because tremble and
    // roughness lift the tone above what is written.
    Wave wave = mixHarmonics(
        gains, size_t(0.4F * float(stage.rate) / hertz(std::ranges::max(stage.note.pitches) + 1)));

    std::array<BandPass, 4> mouth;
    Random random;
    float turn = 0, wander = 0;
    for (size_t i = 0; i < stage.out.size(); i += STEP) {
        float time = stage.seconds(i);
        float share = std::min(time / float(stage.note.length), 0.999F);
        Vowel vowel = mouthAt(says, share);
        // A larger body has deeper formants at the same pitch: size 2 moves 800 Hz to 400.
        for (size_t f = 0; f < mouth.size(); ++f)
            mouth[f].tune(vowel.formants[f] / size, WIDTHS[f] / size, stage.rate);
        wander += 0.1F * (random() - wander);
        float shaking = std::sin(TWO_PI * tremble * time) * std::min(time * 6, 1.0F);
        float pitch = stage.pitchAt(i) + kind.shake * 1.2F * shaking + rough * 5 * wander;
        float step = hertz(pitch) / float(stage.rate);
        float loud = vowel.open * (1 + kind.shake * shaking + rough * 2 * wander);
        size_t end = std::min(i + STEP, stage.out.size());
        for (size_t j = i; j < end; ++j) {
            float source = read(wave, turn) + rough * random();
            turn += step;
            if (turn >= 1) turn -= 1;
            float sum = 0;
            for (size_t f = 0; f < mouth.size(); ++f) sum += GAINS[f] * mouth[f](source);
            stage.out[j] = loud * sum;
        }
    }
}

void play(const Noise& kind, const Stage& stage) {
    // Two filters in a row, tuned slightly apart, cut off more steeply than one.
    BandPass first, second;
    Random random;
    for (size_t i = 0; i < stage.out.size(); i += STEP) {
        float frequency = hertz(stage.pitchAt(i) + 36); // middle C maps to 2 kHz
        first.tune(frequency, frequency * kind.width, stage.rate);
        second.tune(frequency * 1.1F, frequency * kind.width * 1.5F, stage.rate);
        float loud = kind.seconds > 0 ? std::exp(-6.9F * stage.seconds(i) / kind.seconds) : 1;
        size_t end = std::min(i + STEP, stage.out.size());
        for (size_t j = i; j < end; ++j) stage.out[j] = loud * second(first(random()));
    }
}

void play(const Grains& kind, const Stage& stage) {
    Random random(stage.note.pitches[0]);
    float time = 0, air = 0;
    while (true) {
        size_t first = size_t(time * float(stage.rate));
        if (first >= stage.out.size()) return;
        float pitch = stage.pitchAt(first) + 8 * random();
        // Cubing favours small values: the middle of the random range gives 0.225, its top 1.1.
        float gain = 0.1F + std::pow(0.5F + 0.5F * random(), 3.0F); // few are loud
        float turn = 0;
        for (size_t i = first; i < stage.out.size(); ++i) {
            float age = stage.seconds(i - first) / kind.seconds;
            // Age counts in grain lengths. At 2 the level has fallen to exp(-6), about 0.0025 of
            // the gain, so little is lost by stopping.
            if (age > 2) break;
            float loud = gain * std::min(age * 10, 1.0F) * std::exp(-3 * age);
            turn += hertz(pitch + kind.rise * age) / float(stage.rate);
            air += 0.3F * (random() - air);
            float tone = read(sine(), turn - std::floor(turn));
            // Added rather than assigned, since grains may overlap; this relies on the zeroed
            // buffer. The noise share fades from pure tone at 0 to pure air at 1.
            stage.out[i] += loud * (tone + kind.noise * (air - tone));
        }
        // The gap is never 0, so the loop ends: at 14 grains per second it lies between 7 and 136
        // ms.
        time += (1 + 0.9F * random()) / kind.perSecond;
    }
}

// The decay time of a freely ringing note; other notes last their written length.
float ownSeconds(const Kind& kind, float pitch) {
    if (const auto* struck = std::get_if<Struck>(&kind)) {
        float longest = 0;
        for (const auto& partial : struck->partials) longest = std::max(longest, partial.seconds);
        // High notes are shortened by the same rule as in play(), and the factor 0.8 leaves out
        // the last, nearly silent part of the decay.
        return longest * std::exp2((60 - pitch) / 24) * 0.8F;
    }
    if (const auto* noise = std::get_if<Noise>(&kind)) return noise->seconds;
    return 0;
}

// soundingSeconds and shape have to agree on this: a ringing note ignores its written length, and
// its buffer ends when it has mostly decayed.
bool ringsFreely(const Kind& kind) {
    if (const auto* struck = std::get_if<Struck>(&kind)) return !struck->damped;
    const auto* noise = std::get_if<Noise>(&kind);
    return noise && noise->seconds > 0;
}

void shape(const Stage& stage, float attack, float fade, bool freely) {
    auto& out = stage.out;
    size_t rising = std::min(size_t(attack * float(stage.rate)), out.size());
    for (size_t i = 0; i < rising; ++i) out[i] *= float(i) / float(rising);
    // A ringing note has decayed already and needs just 20 ms against a click at the end. The
    // extra sample keeps the divisor below from being 0.
    size_t falling = std::min(size_t((freely ? 0.02F : fade) * float(stage.rate)) + 1, out.size());
    for (size_t i = 0; i < falling; ++i) {
        float share = float(i) / float(falling);
        out[out.size() - 1 - i] *= share * share * (3 - 2 * share);
    }
    // Vocal notes have trembled in their own play() already. For the others the level swings
    // between 0.2 and 1.
    if (stage.voice.tremble > 0 && !std::holds_alternative<Vocal>(stage.voice.instrument->kind))
        for (size_t i = 0; i < out.size(); ++i)
            out[i] *= 0.6F + 0.4F * std::cos(TWO_PI * stage.voice.tremble * stage.seconds(i));
}

}

const Instrument* findInstrument(std::string_view name) {
    auto found = std::ranges::find(INSTRUMENTS, name, &Instrument::name);
    return found == std::end(INSTRUMENTS) ? nullptr : found;
}

std::string instrumentNames() {
    std::string names;
    for (const Instrument& instrument : INSTRUMENTS)
        names += (names.empty() ? "" : ", ") + std::string(instrument.name);
    return names;
}

double soundingSeconds(const Tune::Voice& voice, const Tune::Note& note) {
    const Instrument& instrument = *voice.instrument;
    float own = ownSeconds(instrument.kind, note.pitches[0]);
    // A bell at pitch 36 would ring for 4.8 seconds and is cut to 4.
    if (ringsFreely(instrument.kind)) return std::clamp(own, 0.03F, 4.0F);
    // A fade of 0 in the voice means the instrument's own: a flute note of 1 second sounds for
    // 1.09.
    return note.length + (voice.fade > 0 ? voice.fade : instrument.fade);
}

std::vector<float> playNote(const Tune::Voice& voice, const Tune::Note& note, int rate) {
    std::vector<float> out(size_t(soundingSeconds(voice, note) * rate) + 1);
    const Instrument& instrument = *voice.instrument;
    Stage stage{voice, note, rate, out};
    std::visit([&](const auto& kind) { play(kind, stage); }, instrument.kind);
    shape(stage, voice.attack > 0 ? voice.attack : instrument.attack,
          voice.fade > 0 ? voice.fade : instrument.fade, ringsFreely(instrument.kind));
    // Measured after shape(), as the attack may have taken away the loudest sample. The tiny start
    // value avoids a division by 0 when the note is silent.
    float peak = 1e-9F;
    for (float value : out) peak = std::max(peak, std::abs(value));
    for (float& value : out) value /= peak;
    return out;
}

}
