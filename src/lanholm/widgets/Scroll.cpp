#include "lanholm/widgets/Scroll.h"

namespace Lanholm {

static constexpr float GLIDE = 6;      // the rest of the way shrinks as exp(-GLIDE * seconds)
static constexpr float AVERAGE = 20;   // likewise the gap between `speed_` and the finger's speed
static constexpr float ARRIVED = 0.3f; // points
static constexpr float STRETCH = 0.4f; // how far it follows a finger beyond its ends

void Scroll::setEnd(float end) {
    end_ = std::max(end, 0.f);
    const bool rests = !held_ && at_ == rest_;
    rest_ = std::clamp(rest_, 0.f, end_);
    if (rests) at_ = rest_;
}

void Scroll::jump(float to) {
    at_ = rest_ = aim_ = std::clamp(to, 0.f, end_);
    isReleased_ = false;
}

void Scroll::turn(float way) { aim(aim_ + way); }

void Scroll::hold() {
    held_ = true;
    isReleased_ = false;
    speed_ = dragged_ = 0;
}

void Scroll::drag(float way) {
    const bool beyond = at_ < 0 || at_ > end_;
    at_ += beyond ? way * STRETCH : way;
    if (!bounces_) at_ = std::clamp(at_, 0.f, end_);
    dragged_ += way;
}

// A tap leaves it where it rested.
void Scroll::letGo() {
    held_ = false;
    isReleased_ = at_ != rest_;
}

// Comes to rest where a row begins, or at the far end, though a row may then be cut at the near one.
void Scroll::aim(float place) {
    rest_ = aim_ = std::clamp(place, 0.f, end_);
    if (row_ <= 0) return;
    const float row = std::min(std::round(aim_ / row_) * row_, end_);
    rest_ = std::abs(aim_ - row) <= end_ - aim_ ? row : end_;
}

void Scroll::step(float seconds) {
    if (seconds <= 0) return;
    if (held_ || isReleased_) { // a quick finger comes and goes between two steps
        const float speed = std::exchange(dragged_, 0.f) / seconds;
        speed_ += (speed - speed_) * (1 - std::exp(-AVERAGE * seconds));
    }
    if (held_) return;
    if (std::exchange(isReleased_, false)) aim(at_ + speed_ / GLIDE);
    at_ = rest_ + (at_ - rest_) * std::exp(-GLIDE * seconds);
    if (wayLeft() < ARRIVED) at_ = rest_;
}

}
