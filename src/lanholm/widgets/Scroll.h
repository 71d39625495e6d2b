#pragma once

namespace Lanholm {

// A kinetic scroll offset: it follows a finger, coasts when released, and bounces back from overscroll.
class Scroll {
public:
    float at() const { return at_; }
    float end() const { return end_; }
    void setEnd(float end);
    void jump(float to); // clamped to the content
    void setBouncing(bool on) { bounces_ = on; }

    void hold();
    void drag(float way);
    void letGo() { held_ = false; }
    bool held() const { return held_; }
    bool moving() const { return speed_ != 0; }
    void step(float seconds);

private:
    float at_ = 0, end_ = 0;
    float speed_ = 0, dragged_ = 0; // per second; since the last step
    bool held_ = false, bounces_ = true;
};

}
