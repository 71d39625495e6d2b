#pragma once
#include <array>
#include <cstdint>
#include <span>

namespace engine {

// The last step before the device: turns down what is too loud, and rounds off peaks, so that many sounds at
// once neither hurt nor clip.
class Limiter {
public:
    // The samples are mixed at half their level, to leave room for peaks; here they get it back.
    static constexpr int HEADROOM = 2;

    void apply(std::span<int16_t> stereo); // interleaved

private:
    std::array<float, 2> low_{};
    float power_ = 0;
};

}
