/*
 * Turns a parsed tune into 16-bit stereo. Notes are mixed into two float channels, the echo of the
 * room is added, the ringing end of a looping tune is folded onto its start, and one gain for the
 * whole tune sets the loudness. The order matters: the echo must exist before the fold to wrap
 * round too, and the gain is measured last, on the sound as it will be heard.
 */
#include "engine/sound/Render.h"

#include "engine/sound/Instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <tuple>

namespace engine {
namespace {

using Samples = std::vector<float>;

constexpr double ROOM_RINGS = 0.9; // seconds

struct Stereo {
    Samples left, right;
};

void mix(Samples& into, size_t start, const Samples& note, float gain) {
    // A start past the end would make the unsigned subtraction wrap; clamped, it gives a count of
    // 0. A note that overlaps the end is cut.
    size_t count = std::min(note.size(), into.size() - std::min(start, into.size()));
    for (size_t i = 0; i < count; ++i) into[start + i] += gain * note[i];
}

// Songs repeat their notes a lot, so each distinct note is rendered once.
Stereo playAll(const Tune& tune, int rate, size_t length) {
    Stereo out{Samples(length), Samples(length)};
    std::map<std::tuple<int, int, std::vector<float>>, Samples> made;
    uint32_t chance = 1;
    for (const Tune::Note& note : tune.notes) {
        const Tune::Voice& voice = tune.voices[note.voice];
        // Loudness is left out of the key because it is applied while mixing. Lengths that round
        // to the same millisecond share the first one's samples.
        Samples& samples = made[{note.voice, int(std::lround(note.length * 1000)), note.pitches}];
        if (samples.empty()) samples = playNote(voice, note, rate);
        // Humanises timing and velocity.
        chance = chance * 1664525U + 1013904223U;
        // The generator starts from 1 in each call, so a tune gets the same delays and gains each
        // time. The upper 24 bits give 0 to just below 1: up to 4 ms of delay and a gain of 0.92
        // to 1.08.
        float human = float(chance >> 8) / float(1 << 24);
        size_t start = size_t((note.start + 0.004 * human) * rate);
        float gain = voice.volume * note.loudness * (0.92F + 0.16F * human);
        mix(out.left, start, samples, gain * std::min(1.0F, 1 - voice.side));
        mix(out.right, start, samples, gain * std::min(1.0F, 1 + voice.side));
    }
    return out;
}

// An all-pass filter: turns one echo into many.
class Diffuser {
public:
    explicit Diffuser(size_t length)
        : line_(length) {}
    float operator()(float in) {
        // The same factor with opposite signs feeds back and forward, which leaves all frequencies
        // equally loud and only smears them in time. The line needs at least one sample.
        float kept = in + 0.6F * line_[place_], out = line_[place_] - 0.6F * kept;
        line_[place_] = kept;
        if (++place_ == line_.size()) place_ = 0;
        return out;
    }

private:
    Samples line_;
    size_t place_ = 0;
};

// Reverb: a feedback network of four damped delay lines.
void addRoom(Stereo& sound, float amount, int rate) {
    constexpr float SECONDS[] = {0.0297F, 0.0371F, 0.0411F, 0.0437F};
    std::array<Samples, 4> walls;
    std::array<size_t, 4> places{};
    std::array<float, 4> keep{}, dull{};
    std::array<Diffuser, 3> diffusers{Diffuser(size_t(rate) / 196), Diffuser(size_t(rate) / 303),
                                      Diffuser(size_t(rate) / 588)};
    for (size_t w = 0; w < 4; ++w) {
        walls[w].resize(size_t(SECONDS[w] * float(rate)));
        // exp(-6.9) is about 0.001, so the echo drops by 60 dB in ROOM_RINGS. The 0.5 offsets the
        // sums of four in `next`, which double the level; without it the echo would grow instead
        // of fading.
        keep[w] = 0.5F * std::exp(-6.9F * SECONDS[w] / float(ROOM_RINGS));
    }
    for (size_t i = 0; i < sound.left.size(); ++i) {
        std::array<float, 4> back;
        for (size_t w = 0; w < 4; ++w) {
            dull[w] += 0.45F * (walls[w][places[w]] - dull[w]);
            back[w] = dull[w];
        }
        float source = 0.5F * (sound.left[i] + sound.right[i]);
        for (Diffuser& diffuser : diffusers) source = diffuser(source);
        float a = back[0] + back[1], b = back[0] - back[1], c = back[2] + back[3], d = back[2] - back[3];
        std::array<float, 4> next{a + c, b + d, a - c, b - d};
        for (size_t w = 0; w < 4; ++w) {
            walls[w][places[w]] = source + keep[w] * next[w];
            if (++places[w] == walls[w].size()) places[w] = 0;
        }
        sound.left[i] += amount * (back[0] + back[2]);
        sound.right[i] += amount * (back[1] + back[3]);
    }
}

void foldEnd(Samples& samples, size_t length) {
    // A tail longer than the tune goes round several times: with a length of 100, sample 250 lands
    // on 50. The length must not be 0.
    for (size_t i = length; i < samples.size(); ++i) samples[i % length] += samples[i];
    samples.resize(length);
}

// Normalises by the loudest 100 ms, weighted so that low tones count less, and limited by the peak.
float findGain(const Stereo& sound, int rate) {
    constexpr float LOUD = 0.17F, HIGHEST = 0.85F;
    size_t window = size_t(rate) / 10;
    // The tiny starting values keep the divisions below finite for a silent tune.
    float low = 0, loudest = 1e-12F, peak = 1e-6F;
    float lowShare = 1 - std::exp(-6.28F * 250 / float(rate));
    for (size_t start = 0; start < sound.left.size(); start += window) {
        size_t end = std::min(start + window, sound.left.size());
        float sum = 0;
        for (size_t i = start; i < end; ++i) {
            float middle = 0.5F * (sound.left[i] + sound.right[i]);
            low += lowShare * (middle - low);
            float heard = middle - 0.7F * low;
            sum += heard * heard;
            peak = std::max(peak, std::max(std::abs(sound.left[i]), std::abs(sound.right[i])));
        }
        loudest = std::max(loudest, sum / float(window));
    }
    // With a loudest mean square of 0.01 and a peak of 0.6 the choices are 1.7 and 1.42; the lower
    // one keeps the peak at 0.85.
    return std::min(LOUD / std::sqrt(loudest), HIGHEST / peak);
}

}

double soundingSeconds(const Tune& tune) {
    // What rings past the last bar isn't counted, as it would delay the repeat; render() folds it
    // onto the start.
    if (tune.loops) return tune.barsEnd;
    double end = 0;
    for (const Tune::Note& note : tune.notes)
        end = std::max(end, note.start + soundingSeconds(tune.voices[note.voice], note));
    // The 0.01 leaves room for the random delay in playAll().
    return end + 0.01 + (tune.room > 0 ? ROOM_RINGS : 0);
}

std::vector<int16_t> render(const Tune& tune, int rate) {
    size_t length = std::max(size_t(soundingSeconds(tune) * rate), size_t(1));
    size_t ringing = tune.loops ? size_t(4 * rate) : 0;
    Stereo sound = playAll(tune, rate, length + ringing);
    if (tune.room > 0) addRoom(sound, tune.room, rate);
    foldEnd(sound.left, length);
    foldEnd(sound.right, length);
    float gain = findGain(sound, rate) * tune.volume * 32767;
    std::vector<int16_t> samples(2 * length);
    for (size_t i = 0; i < length; ++i) {
        samples[2 * i] = int16_t(gain * sound.left[i]);
        samples[2 * i + 1] = int16_t(gain * sound.right[i]);
    }
    // Nobody hears the end of the echo, but it would hold a channel.
    constexpr int SILENT = 16;
    while (!tune.loops && samples.size() > 2 && std::abs(samples.back()) < SILENT) samples.pop_back();
    // Trimming goes sample by sample and may drop only the right one of a pair; a zero makes the
    // last frame whole again.
    samples.resize(samples.size() + samples.size() % 2);
    return samples;
}

}
