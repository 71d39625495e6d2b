#pragma once
#include "engine/Action.h"
#include "engine/Node.h"

#include <array>
#include <optional>

namespace engine {

// The running actions of one node. All runners of nodes on the stage are stepped together, once a frame.
class ActionRunner {
public:
    // The node property that an absolute action sets.
    enum class Property { PLACE, SCALE, ROTATION, COLOR, OPACITY, NONE };

    static void stepAll(float seconds);

    explicit ActionRunner(Node& moved)
        : node(moved) {}
    ~ActionRunner();
    ActionRunner(const ActionRunner&) = delete;
    ActionRunner& operator=(const ActionRunner&) = delete;

    void run(const Action& action, int tag);
    void stopTagged(int tag);
    void stopAll();
    bool running() const;

    // --- For the steps of actions
    Node& node;
    bool stopped() const { return actions_[current_].stopped; } // the action being stepped
    // Relative moves accumulate an offset; absolute moves add what was accumulated since their start.
    void push(Point way);
    Point pushed() const { return pushed_; }
    unsigned claim(Property property) { return ++claims_[size_t(property)]; }
    bool holds(Property property, unsigned claim) const { return claims_[size_t(property)] == claim; }

private:
    struct Running {
        int tag;
        unsigned since; // the last `stepAll` that began before it
        std::unique_ptr<Action::Step> step;
        bool stopped = false;
    };

    void step(float seconds);
    void sweep();

    std::vector<Running> actions_;
    size_t current_ = 0;
    bool stepping_ = false;
    std::optional<size_t> place_; // index in the list of active runners
    Point pushed_;
    std::array<unsigned, size_t(Property::NONE)> claims_{};
};

// A running action, or a part of one. It resets itself when it finishes.
class Action::Step {
public:
    virtual ~Step() = default;
    virtual std::unique_ptr<Step> copy() const = 0;
    virtual float duration() const = 0;
    virtual void ease(const std::function<float(float)>& curve) = 0;
    // Advances by `seconds`. Returns the leftover time once it has finished.
    virtual std::optional<float> advance(ActionRunner&, float seconds) = 0;
};

}
