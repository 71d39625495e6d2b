#pragma once
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

// An immutable description of an animation. It can be built ahead of time, run on many nodes and run again;
// Node::run runs a copy. A list of actions ends at the first empty one.
class Action {
public:
    class Step;

    Action() = default;
    explicit Action(std::shared_ptr<const Step> pattern)
        : pattern_(std::move(pattern)) {}
    explicit operator bool() const { return pattern_ != nullptr; }
    const Step* pattern() const { return pattern_.get(); }

private:
    std::shared_ptr<const Step> pattern_;
};

}

// Builders; the duration in seconds always comes last.
//
// Relative moves add up with whatever else moves the node. Of absolute actions on the same property
// (position, scale, opacity ...) the one started last wins.
namespace action {

using engine::Action;
using engine::Color;
using engine::Point;

Action sequence(std::vector<Action> steps); // one after the other
Action spawn(std::vector<Action> together); // in parallel; ends with the longest
Action repeatAction(Action a);              // for ever; at most one iteration ends per frame
Action repeatAction(Action a, int times);

Action moveTo(Point p, float seconds);
Action moveBy(Point way, float seconds);
Action bezierTo(Point control1, Point control2, Point end, float seconds);
Action rotateTo(float degrees, float seconds); // the shorter way
Action rotateBy(float degrees, float seconds);
Action scaleTo(float x, float y, float seconds);
Action scaleBy(float x, float y, float seconds);
Action tintTo(Color c, float seconds);
Action fadeIn(float seconds);  // from 0 to 255, whatever the opacity was
Action fadeOut(float seconds); // from the current opacity to 0
Action delay(float seconds);
Action callback(std::function<void()> f);
Action show();
Action hide();
Action removeSelf();
// A custom tween: calls f(0..1).
Action follow(std::function<void(float)> f, float seconds);

// Easing curves. Easing a sequence or a repetition eases each action in it. A rate or period of 0 or less is
// linear.
Action easeIn(Action a, float rate);
Action easeOut(Action a, float rate);
Action easeInOut(Action a, float rate);
Action easeExponentialIn(Action a);
Action easeBounceIn(Action a);
Action easeBounceOut(Action a);
Action easeBounceInOut(Action a);
Action easeElasticIn(Action a, float period);
Action easeElasticOut(Action a, float period);
Action easeElasticInOut(Action a, float period);
// Changes the node in so many steps instead of in each frame, as each change repaints its area.
Action inSteps(Action a, int steps);

}
