#pragma once
#include "engine/Label.h"

#include <deque>

namespace game {

// A label that types its line out step by step. "<speed:0.3>" in the line is not shown: it sets the seconds
// of a step from there on.
class Typewriter : public engine::Label {
public:
    using Label::Label;

    std::function<void()> onStep, onDone;

    void type(std::string line);
    void showAll(); // as if it had come to the end
    void clear();

private:
    struct SpeedTag {
        std::size_t place; // bytes of the line before it
        float seconds;
    };
    void takeTagsOut();
    void findBreaks();
    void show(std::size_t bytes); // whole characters only
    void tickEvery(float seconds);
    void tick();

    std::string currentScriptText_;
    std::size_t textStep_ = 0;        // bytes typed
    std::vector<std::size_t> breaks_; // where a row ends, in bytes
    std::deque<SpeedTag> textSpeed_;
};

}
