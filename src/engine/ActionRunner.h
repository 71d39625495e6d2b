#pragma once
#include "engine/Action.h"
#include "engine/Node.h"

#include <array>
#include <optional>

namespace engine {

// The running actions of one node. All runners of nodes on the stage are stepped together, once a frame.
class ActionRunner {
public:
    // What a motion changes about a node, when it leads to a fixed value.
    enum class Aspect { PLACE, SCALE, ROTATION, COLOR, OPACITY, NONE };

    static void stepAll(float seconds);

    explicit ActionRunner(Node& moved)
        : node(moved) {}
    ~ActionRunner();
    ActionRunner(const ActionRunner&) = delete;
    ActionRunner& operator=(const ActionRunner&) = delete;

    ActionId run(const Action& action, int tag);
    void stop(ActionId id);
    void stopTagged(int tag);
    void stopAll();
    bool running() const;

    // --- For the steps of actions
    Node& node;
    bool stopped() const { return actions_[current_].stopped; } // the one that is just stepping
    // Relative moves push the node; absolute ones, which set its place, add what was pushed since their
    // start.
    void push(Point way);
    Point pushed() const { return pushed_; }
    unsigned claim(Aspect aspect) { return ++claims_[size_t(aspect)]; }
    bool holds(Aspect aspect, unsigned claim) const { return claims_[size_t(aspect)] == claim; }

private:
    struct Running {
        ActionId id;
        int tag;
        unsigned since; // the frame it was started in
        std::unique_ptr<Action::Step> step;
        bool stopped = false;
    };

    void step(float seconds);
    void sweep();

    std::vector<Running> actions_;
    size_t current_ = 0;
    bool stepping_ = false;
    std::optional<size_t> place_; // among all runners that have something to do
    Point pushed_;
    std::array<unsigned, size_t(Aspect::NONE)> claims_{};
};

// An action that runs, or a part of one. When it has ended it is ready to run again.
class Action::Step {
public:
    virtual ~Step() = default;
    virtual std::unique_ptr<Step> copy() const = 0;
    virtual float duration() const = 0;
    virtual void ease(const std::function<float(float)>& curve) = 0;
    // Goes on for so many seconds. Once it has ended, gives back what was left of them.
    virtual std::optional<float> advance(ActionRunner&, float seconds) = 0;
};

}
