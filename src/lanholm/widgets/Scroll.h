#pragma once

namespace Lanholm {

// How far content is scrolled. It follows a finger, glides on when released, and rests where a row begins, or
// at the end.
class Scroll {
public:
    float at() const { return at_; }
    float end() const { return end_; }
    void setEnd(float end);
    float row() const { return row_; }
    void setRow(float length) { row_ = length; } // 0: it rests anywhere
    void setBouncing(bool on) { bounces_ = on; }

    void jump(float to);  // clamped to the content
    void turn(float way); // glides on by so much; small ways add up

    void hold();
    void drag(float way);
    void letGo();
    bool held() const { return held_; }
    float wayLeft() const { return std::abs(rest_ - at_); }
    void step(float seconds);

private:
    void aim(float place);

    float at_ = 0, rest_ = 0; // where it is, and where it will rest
    float aim_ = 0;           // where it was sent: `rest_` is a whole row near that
    float end_ = 0, row_ = 0;
    float speed_ = 0, dragged_ = 0; // of the finger: points a second, and since the last step
    bool held_ = false, isReleased_ = false, bounces_ = true;
};

}
