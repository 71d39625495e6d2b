/*
 * Lowers the level of mixed sound in place while its average loudness, weighted towards treble, is
 * above a limit, then bends the peaks. The filter and the average carry over from one call to the
 * next, so buffers must arrive in playing order.
 */
#include "engine/sound/Limiter.h"

#include "engine/sound/Render.h"

#include <cmath>

namespace engine {
namespace {

constexpr float LOUDEST = 0.033F; // mean square of both channels, weighted: -15.5 LUFS
constexpr float SECONDS = 0.06F;  // over which loudness is averaged
constexpr float ROUND_FROM = 0.7F;

// Like the ear, and the first filter of ITU-R BS.1770: 4 dB more above 1500 Hz.
constexpr float TREBLE = 0.58F, TREBLE_FROM = 1500;

float roundOff(float sample) {
    const float over = std::abs(sample) - ROUND_FROM, room = 1 - ROUND_FROM;
    // The tanh starts with slope 1, so the curve has no corner at 0.7, and it doesn't pass 1: a
    // sample of 1.0 becomes 0.7 + 0.3 * tanh(1), about 0.93.
    return over <= 0 ? sample : std::copysign(ROUND_FROM + room * std::tanh(over / room), sample);
}

}

void Limiter::apply(std::span<int16_t> stereo) {
    constexpr float SHARE = 1 / (SECONDS * SOUND_RATE);
    constexpr float LOW_SHARE = 6.28F * TREBLE_FROM / SOUND_RATE;
    for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
        std::array<float, 2> frame;
        float heard = 0;
        for (size_t side = 0; side < 2; ++side) {
            frame[side] = float(stereo[i + side]) * HEADROOM / 32768;
            low_[side] += LOW_SHARE * (frame[side] - low_[side]);
            const float weighted = frame[side] + TREBLE * (frame[side] - low_[side]);
            heard += weighted * weighted;
        }
        power_ += SHARE * (heard - power_);
        const float gain = power_ > LOUDEST ? std::sqrt(LOUDEST / power_) : 1;
        for (size_t side = 0; side < 2; ++side)
            stereo[i + side] = int16_t(32767 * roundOff(gain * frame[side]));
    }
}

}
