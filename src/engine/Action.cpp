/*
 * Builds animations as trees of steps and advances them frame by frame. The builders make
 * immutable patterns; composites, easings and runs work on copies, so one pattern can serve many
 * times. `advance` takes the frame's seconds and returns nothing while a step goes on, or else the
 * time it did not use, which a sequence or repetition hands to what follows. Tweens turn the
 * passed time into a fraction, bend it with their curve and let a motion change the node. Absolute
 * motions first claim their property and stop writing once a later one has claimed it.
 */
#include "engine/Action.h"

#include "engine/ActionRunner.h"
#include "engine/Engine.h"

#include <limits>
#include <numbers>

namespace engine {

namespace {

using Property = ActionRunner::Property;
using Curve = std::function<float(float)>;
using Step = Action::Step;
using Steps = std::vector<std::unique_ptr<Step>>;

float between(float from, float to, float u) { return from * (1 - u) + to * u; }
Point between(Point from, Point to, float u) { return from * (1 - u) + to * u; }

// A tween. `Motion` has start(runner) and at(runner, eased time), mostly 0..1 and exactly 1 at the end.
template <class Motion> class Timed final : public Step {
public:
    Timed(Motion motion, float seconds)
        : motion_(std::move(motion))
        , seconds_(std::max(seconds, 0.f)) {}

    std::unique_ptr<Step> copy() const override { return std::make_unique<Timed>(*this); }
    float duration() const override { return seconds_; }

    void ease(const Curve& curve) override {
        // The curve added last is applied to the time first: `inSteps(easeIn(a, 2), 4)` at t = 0.3
        // rounds to 0.25, which the older curve then turns into 0.0625.
        curve_ = curve_ ? [inner = curve_, curve](float t) { return inner(curve(t)); } : curve;
    }

    std::optional<float> advance(ActionRunner& runner, float seconds) override {
        if (!begun_) begin(runner);
        passed_ += seconds;
        if (passed_ < seconds_) {
            const float t = passed_ / seconds_;
            at(runner, curve_ ? curve_(t) : t);
            return std::nullopt;
        }
        // A step of no duration gets here on its first call and leaves all the time unused. The
        // end is passed on as 1 without asking the curve, so neither rounding nor an odd curve
        // leaves the motion short of its goal.
        const float rest = passed_ - seconds_;
        begun_ = false;
        at(runner, 1);
        return rest;
    }

private:
    void begin(ActionRunner& runner) {
        begun_ = true;
        passed_ = 0;
        // From here on an older tween of the same property fails `holds`: it goes on counting time
        // but no longer writes.
        if constexpr (Motion::SETS != Property::NONE) claim_ = runner.claim(Motion::SETS);
        motion_.start(runner);
    }

    void at(ActionRunner& runner, float u) {
        if constexpr (Motion::SETS != Property::NONE) {
            if (!runner.holds(Motion::SETS, claim_)) return;
        }
        motion_.at(runner, u);
    }

    Motion motion_;
    Curve curve_; // null: linear
    float seconds_, passed_ = 0;
    unsigned claim_ = 0;
    bool begun_ = false;
};

template <class Motion> Action timed(Motion motion, float seconds) {
    return Action(std::make_shared<Timed<Motion>>(std::move(motion), seconds));
}

struct MoveTo {
    static constexpr Property SETS = Property::PLACE;
    Point to, from{}, pushedBefore{};

    void start(ActionRunner& runner) {
        from = runner.node.position();
        pushedBefore = runner.pushed();
    }
    void at(ActionRunner& runner, float u) {
        // Pushes made since the start come on top: halfway from x = 0 to 100, with 10 pushed
        // meanwhile, the node is at 50 + 10 = 60. Without this, each absolute write would wipe out
        // the relative moves.
        runner.node.setPosition(between(from, to, u) + runner.pushed() - pushedBefore);
    }
};

struct MoveBy {
    static constexpr Property SETS = Property::NONE;
    Point way;
    float done = 0;

    void start(ActionRunner&) { done = 0; }
    // Pushes just the difference to the last call, which leaves room for other movers: u = 0.25
    // and then 0.6 push 0.25 and 0.35 of the way. Where a curve runs backwards the share is
    // negative, and by the end the shares add up to the whole way.
    void at(ActionRunner& runner, float u) { runner.push(way * (u - std::exchange(done, u))); }
};

struct BezierTo {
    static constexpr Property SETS = Property::PLACE;
    Point control1, control2, to, from{}, pushedBefore{};

    void start(ActionRunner& runner) {
        from = runner.node.position();
        pushedBefore = runner.pushed();
    }
    void at(ActionRunner& runner, float u) {
        const float v = 1 - u;
        const Point p =
            from * (v * v * v) + control1 * (3 * u * v * v) + control2 * (3 * u * u * v) + to * (u * u * u);
        runner.node.setPosition(p + runner.pushed() - pushedBefore);
    }
};

struct RotateTo {
    static constexpr Property SETS = Property::ROTATION;
    float to, from = 0;

    // `remainder` lies within -180..180, so the start angle is shifted by full turns until it is
    // at most half a turn from the goal. At 350 with the goal 10, remainder(-340, 360) is 20, so
    // the node turns from -10 to 10.
    void start(ActionRunner& runner) { from = to - std::remainder(to - runner.node.rotation(), 360.f); }
    void at(ActionRunner& runner, float u) { runner.node.setRotation(between(from, to, u)); }
};

struct RotateBy {
    static constexpr Property SETS = Property::NONE;
    float way, done = 0;

    void start(ActionRunner&) { done = 0; }
    void at(ActionRunner& runner, float u) {
        runner.node.setRotation(runner.node.rotation() + way * (u - std::exchange(done, u)));
    }
};

struct Scale {
    static constexpr Property SETS = Property::SCALE;
    Point given; // the target scale, or a factor for the current one
    bool relative;
    Point from{}, to{};

    void start(ActionRunner& runner) {
        from = {runner.node.scaleX(), runner.node.scaleY()};
        // A factor applies to the scale at the start, so repeating it multiplies again: with
        // factor 2, a scale of 1 becomes 2, then 4.
        to = relative ? Point{from.x * given.x, from.y * given.y} : given;
    }
    void at(ActionRunner& runner, float u) {
        const Point scale = between(from, to, u);
        runner.node.setScale(scale.x, scale.y);
    }
};

struct TintTo {
    static constexpr Property SETS = Property::COLOR;
    Color to, from{};

    void start(ActionRunner& runner) { from = runner.node.color(); }
    void at(ActionRunner& runner, float u) {
        const auto channel = [u](uint8_t a, uint8_t b) {
            // An elastic curve takes u beyond 0..1; without the limits a channel value of 260
            // would wrap round to 4.
            return uint8_t(std::clamp(std::lround(between(a, b, u)), 0l, 255l));
        };
        runner.node.setColor({channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), from.a});
    }
};

struct Fade {
    static constexpr Property SETS = Property::OPACITY;
    int to;
    std::optional<int> given; // the start opacity, if not the current one
    int from = 0;

    void start(ActionRunner& runner) { from = given.value_or(runner.node.opacity()); }
    void at(ActionRunner& runner, float u) {
        const int opacity = int(std::lround(between(float(from), float(to), u)));
        runner.node.setOpacity(std::max(opacity, 0));
    }
};

struct Delay {
    static constexpr Property SETS = Property::NONE;
    void start(ActionRunner&) {}
    void at(ActionRunner&, float) {}
};

struct Follow {
    static constexpr Property SETS = Property::NONE;
    std::function<void(float)> f;

    void start(ActionRunner&) {}
    void at(ActionRunner&, float u) {
        Engine::get().guarded([&] { f(u); });
    }
};

template <class Function> struct Once {
    static constexpr Property SETS = Property::NONE;
    Function function;

    void start(ActionRunner&) {}
    void at(ActionRunner& runner, float) { function(runner.node); }
};

// With a duration of 0, the first `advance` calls `at` once and passes on the frame's whole time,
// so the function costs a sequence no time.
template <class Function> Action once(Function function) {
    return timed(Once<Function>{std::move(function)}, 0);
}

// Base of composite actions; it owns copies of its steps.
class List : public Step {
public:
    explicit List(const std::vector<Action>& actions) {
        for (const Action& action : actions) {
            if (!action) break;
            parts_.push_back(action.pattern()->copy());
        }
    }
    List(const List& other) {
        for (const auto& part : other.parts_) parts_.push_back(part->copy());
    }
    void ease(const Curve& curve) override {
        for (const auto& part : parts_) part->ease(curve);
    }

protected:
    Steps parts_;
};

class Sequence final : public List {
public:
    using List::List;
    std::unique_ptr<Step> copy() const override { return std::make_unique<Sequence>(*this); }

    float duration() const override {
        float sum = 0;
        for (const auto& part : parts_) sum += part->duration();
        return sum;
    }

    // Several parts may end in one frame: with parts of 0.5 s and 1 s, a frame of 0.6 s ends the
    // first and gives the second 0.1 s. An unfinished part keeps `next_`, so the next frame goes
    // on there. A callback may have stopped this very action, and then no later part may run.
    std::optional<float> advance(ActionRunner& runner, float seconds) override {
        for (; next_ < parts_.size(); ++next_) {
            const std::optional<float> rest = parts_[next_]->advance(runner, seconds);
            if (!rest || runner.stopped()) return std::nullopt;
            seconds = *rest;
        }
        next_ = 0;
        return seconds;
    }

private:
    size_t next_ = 0;
};

class Spawn final : public List {
public:
    using List::List;
    std::unique_ptr<Step> copy() const override { return std::make_unique<Spawn>(*this); }

    float duration() const override {
        float longest = 0;
        for (const auto& part : parts_) longest = std::max(longest, part->duration());
        return longest;
    }

    // The unused time is that of the part ending last: with parts of 1 s and 1.2 s and frames of
    // 0.5 s, the second frame ends the first part and the third leaves 0.3 s of the other.
    // `ended_` keeps finished parts from being advanced again, which would restart them.
    std::optional<float> advance(ActionRunner& runner, float seconds) override {
        ended_.resize(parts_.size());
        float rest = seconds;
        for (size_t i = 0; i < parts_.size(); ++i) {
            if (ended_[i]) continue;
            const std::optional<float> left = parts_[i]->advance(runner, seconds);
            if (runner.stopped()) return std::nullopt;
            ended_[i] = left.has_value();
            if (left) rest = std::min(rest, *left);
        }
        if (std::find(ended_.begin(), ended_.end(), false) != ended_.end()) return std::nullopt;
        ended_.clear();
        return rest;
    }

private:
    std::vector<bool> ended_;
};

class Repetition final : public Step {
public:
    Repetition(std::unique_ptr<Step> round, std::optional<int> times)
        : round_(std::move(round))
        , times_(times) {}
    std::unique_ptr<Step> copy() const override {
        return std::make_unique<Repetition>(round_->copy(), times_);
    }
    void ease(const Curve& curve) override { round_->ease(curve); }

    float duration() const override {
        return times_ ? round_->duration() * float(*times_) : std::numeric_limits<float>::infinity();
    }

    // A round of 0.5 s in a frame of 0.6 s hands 0.1 s to the next round. A round of 0.1 s in a
    // frame of 0.25 s leaves 0.15 s, enough for another whole round, so that rest is dropped and
    // the next round starts with the next frame. A round of no duration thus runs once a frame
    // instead of looping for ever.
    std::optional<float> advance(ActionRunner& runner, float seconds) override {
        if (times_ && *times_ <= 0) return seconds;
        const std::optional<float> rest = round_->advance(runner, seconds);
        if (!rest || runner.stopped()) return std::nullopt;
        if (times_ && ++done_ >= *times_) {
            done_ = 0;
            return rest;
        }
        // The leftover time carries into the next iteration, which must not finish in this frame too.
        if (*rest < round_->duration()) round_->advance(runner, *rest);
        return std::nullopt;
    }

private:
    std::unique_ptr<Step> round_;
    std::optional<int> times_;
    int done_ = 0;
};

}

}

namespace action {

using namespace engine;

Action sequence(std::vector<Action> steps) { return Action(std::make_shared<Sequence>(steps)); }
Action spawn(std::vector<Action> together) { return Action(std::make_shared<Spawn>(together)); }

static Action repeated(const Action& a, std::optional<int> times) {
    return a ? Action(std::make_shared<Repetition>(a.pattern()->copy(), times)) : a;
}

Action repeatAction(Action a) { return repeated(a, std::nullopt); }
Action repeatAction(Action a, int times) { return repeated(a, times); }

Action moveTo(Point p, float seconds) { return timed(MoveTo{p}, seconds); }
Action moveBy(Point way, float seconds) { return timed(MoveBy{way}, seconds); }
Action bezierTo(Point control1, Point control2, Point end, float seconds) {
    return timed(BezierTo{control1, control2, end}, seconds);
}
Action rotateTo(float degrees, float seconds) { return timed(RotateTo{degrees}, seconds); }
Action rotateBy(float degrees, float seconds) { return timed(RotateBy{degrees}, seconds); }
Action scaleTo(float x, float y, float seconds) { return timed(Scale{{x, y}, false}, seconds); }
Action scaleBy(float x, float y, float seconds) { return timed(Scale{{x, y}, true}, seconds); }
Action tintTo(Color c, float seconds) { return timed(TintTo{c}, seconds); }
Action fadeIn(float seconds) { return timed(Fade{255, 0}, seconds); }
Action fadeOut(float seconds) { return timed(Fade{0, {}}, seconds); }
Action delay(float seconds) { return timed(Delay{}, seconds); }
Action callback(std::function<void()> f) {
    return once([f = std::move(f)](Node&) { Engine::get().guarded(f); });
}
Action show() {
    return once([](Node& node) { node.setVisible(true); });
}
Action hide() {
    return once([](Node& node) { node.setVisible(false); });
}
// The node may lose its last owner here, in the middle of its own step; `ActionRunner::stepAll`
// keeps it alive until the step is over.
Action removeSelf() {
    return once([](Node& node) { node.removeFromParent(); });
}
Action follow(std::function<void(float)> f, float seconds) { return timed(Follow{std::move(f)}, seconds); }

// Patterns are shared and const, so the curve goes into a copy and the given action keeps its
// pace.
static Action eased(const Action& a, const Curve& curve) {
    if (!a) return a;
    std::unique_ptr<Step> bent = a.pattern()->copy();
    bent->ease(curve);
    return Action(std::shared_ptr<const Step>(std::move(bent)));
}

// Pins the curve to 0 and 1 at its ends.
template <class F> static Action easedInside(const Action& a, F curve) {
    // Some curves miss the ends: the exponential one starts at 2^-10 instead of 0. Times outside
    // 0..1 come in when an overshooting curve was added later and so is applied first; they pass
    // unchanged, as `pow` of a negative number can be NaN.
    return eased(a, [curve](float t) { return t <= 0 || t >= 1 ? t : curve(t); });
}

Action easeIn(Action a, float rate) {
    if (rate <= 0) return a;
    return easedInside(a, [rate](float t) { return std::pow(t, rate); });
}

Action easeOut(Action a, float rate) {
    if (rate <= 0) return a;
    return easedInside(a, [rate](float t) { return std::pow(t, 1 / rate); });
}

Action easeInOut(Action a, float rate) {
    if (rate <= 0) return a;
    return easedInside(a, [rate](float t) {
        // Each half covers half the time and half the way, and they meet at 0.5: with rate 2, t =
        // 0.25 gives 0.5^2 / 2 = 0.125 and t = 0.75 gives 0.875.
        return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2;
    });
}

Action easeExponentialIn(Action a) {
    return easedInside(a, [](float t) { return std::exp2(10 * (t - 1)); });
}

static float bounce(float t) {
    if (t < 1 / 2.75f) return 7.5625f * t * t;
    if (t < 2 / 2.75f) return 7.5625f * std::pow(t - 1.5f / 2.75f, 2.f) + 0.75f;
    if (t < 2.5f / 2.75f) return 7.5625f * std::pow(t - 2.25f / 2.75f, 2.f) + 0.9375f;
    return 7.5625f * std::pow(t - 2.625f / 2.75f, 2.f) + 0.984375f;
}

Action easeBounceIn(Action a) {
    return easedInside(a, [](float t) { return 1 - bounce(1 - t); });
}

Action easeBounceOut(Action a) { return easedInside(a, bounce); }

Action easeBounceInOut(Action a) {
    return easedInside(
        a, [](float t) { return t < 0.5f ? (1 - bounce(1 - 2 * t)) / 2 : bounce(2 * t - 1) / 2 + 0.5f; });
}

// A damped oscillation: it decays on both sides of t = 0.
static float swing(float t, float period) {
    // At t = 0 the sine is -1, which the callers turn into their fixed points: 1 at the end of
    // easing in, 0 at the start of easing out, 0.5 where both halves meet.
    return std::exp2(-10 * std::abs(t)) * std::sin((t - period / 4) * 2 * std::numbers::pi_v<float> / period);
}

Action easeElasticIn(Action a, float period) {
    if (period <= 0) return a;
    return easedInside(a, [period](float t) { return -swing(t - 1, period); });
}

Action easeElasticOut(Action a, float period) {
    if (period <= 0) return a;
    // With period 0.3, t = 0.15 gives 2^-1.5 + 1, about 1.35: the motion overshoots and swings
    // back to its goal.
    return easedInside(a, [period](float t) { return swing(t, period) + 1; });
}

Action easeElasticInOut(Action a, float period) {
    if (period <= 0) return a;
    return easedInside(a, [period](float t) {
        const float v = 2 * t - 1;
        return v < 0 ? -swing(v, period) / 2 : swing(v, period) / 2 + 1;
    });
}

Action inSteps(Action a, int steps) {
    const auto count = static_cast<float>(steps);
    // Rounding to the nearest step centres the changes: with 4 steps the first comes at t = 0.125
    // and the last at 0.875, a little before the end.
    return easedInside(a, [count](float t) { return std::round(t * count) / count; });
}

}
