#include "lanholm/widgets/Scroll.h"

namespace Lanholm {

static constexpr float STANDS = 8;     // points per second below which it stops
static constexpr float FRICTION = 3;   // fraction of the speed lost per second
static constexpr float PULL_BACK = 12; // fraction of the overscroll recovered per second
static constexpr float STRETCH = 0.4f; // how far it follows a finger in overscroll

void Scroll::setEnd(float end) {
    end = std::max(end, 0.f);
    if (end == std::exchange(end_, end)) return;
    if (!held_ && !moving()) at_ = std::clamp(at_, 0.f, end_);
}

void Scroll::jump(float to) {
    at_ = std::clamp(to, 0.f, end_);
    speed_ = 0;
}

void Scroll::hold() {
    held_ = true;
    speed_ = dragged_ = 0;
}

void Scroll::drag(float way) {
    const bool beyond = at_ < 0 || at_ > end_;
    at_ += beyond ? way * STRETCH : way;
    if (!bounces_) at_ = std::clamp(at_, 0.f, end_);
    dragged_ += way;
}

void Scroll::step(float seconds) {
    if (seconds <= 0) return;
    if (held_) {
        speed_ = (speed_ + std::exchange(dragged_, 0.f) / seconds) / 2;
        return;
    }
    at_ += speed_ * seconds;
    speed_ *= std::exp(-FRICTION * seconds);
    const float nearest = std::clamp(at_, 0.f, end_);
    if (nearest != at_) {
        speed_ *= std::exp(-PULL_BACK * seconds);
        at_ = nearest + (at_ - nearest) * std::exp(-PULL_BACK * seconds);
        if (!bounces_ || std::abs(at_ - nearest) < 0.2f) jump(nearest);
    }
    if (std::abs(speed_) < STANDS) speed_ = 0;
}

}
