/*
 * Steps the actions of all busy nodes once a frame. `run` enters a runner in a shared list;
 * `stepAll` steps the listed ones whose nodes are on the stage, then packs the list and drops idle
 * runners. Callbacks may start or stop actions and destroy nodes meanwhile, so stopping during a
 * step just marks an action, and its removal waits until the runner's loop is over.
 */
#include "engine/ActionRunner.h"

namespace engine {

namespace {

std::vector<ActionRunner*>& busyRunners() { // removed runners leave a null until the next frame
    static std::vector<ActionRunner*> all;
    return all;
}

unsigned frameNumber = 0;

}

void ActionRunner::stepAll(float seconds) {
    ++frameNumber;
    std::vector<ActionRunner*>& all = busyRunners();
    const size_t count = all.size(); // runners added during the steps start next frame
    for (size_t i = 0; i < count; ++i) {
        if (!all[i] || !all[i]->node.onStage()) continue;
        const NodePtr alive = all[i]->node.weak_from_this().lock(); // a callback may drop the node
        all[i]->step(seconds);
    }
    size_t kept = 0;
    for (ActionRunner* runner : all) {
        if (!runner) continue;
        const bool busy = !runner->actions_.empty();
        runner->place_ = busy ? std::optional(kept) : std::nullopt;
        if (busy) all[kept++] = runner;
    }
    all.resize(kept);
}

ActionRunner::~ActionRunner() {
    // Erasing the entry instead would shift the later ones and make their `place_` wrong.
    if (place_) busyRunners()[*place_] = nullptr;
}

void ActionRunner::run(const Action& action, int tag) {
    if (!action) return;
    actions_.push_back({tag, frameNumber, action.pattern()->copy()});
    if (!place_) {
        place_ = busyRunners().size();
        busyRunners().push_back(this);
    }
}

void ActionRunner::step(float seconds) {
    stepping_ = true;
    for (current_ = 0; current_ < actions_.size(); ++current_) {
        // An action started during this frame waits for the next one, or it would be given time
        // from before its start.
        if (actions_[current_].stopped || actions_[current_].since == frameNumber) continue;
        // `advance` may lead to `run`, which can move the elements of `actions_`, so the entry is
        // looked up again by its index.
        if (actions_[current_].step->advance(*this, seconds)) actions_[current_].stopped = true;
    }
    stepping_ = false;
    sweep();
}

// Destroying an action may destroy a node, which may re-enter here: so the list is made consistent before
// anything is destroyed.
void ActionRunner::sweep() {
    if (stepping_) return;
    const auto ended =
        std::stable_partition(actions_.begin(), actions_.end(), [](const Running& r) { return !r.stopped; });
    if (ended == actions_.end()) return;
    const std::vector<Running> gone(std::make_move_iterator(ended), std::make_move_iterator(actions_.end()));
    actions_.erase(ended, actions_.end());
}

// Stops just the oldest live action with this tag; others with the same tag keep running.
void ActionRunner::stopTagged(int tag) {
    const auto one = std::find_if(actions_.begin(), actions_.end(),
                                  [&](const Running& r) { return r.tag == tag && !r.stopped; });
    if (one != actions_.end()) one->stopped = true;
    sweep();
}

void ActionRunner::stopAll() {
    for (Running& running : actions_) running.stopped = true;
    sweep();
}

bool ActionRunner::running() const {
    return std::any_of(actions_.begin(), actions_.end(), [](const Running& r) { return !r.stopped; });
}

void ActionRunner::push(Point way) {
    pushed_ += way;
    node.setPosition(node.position() + way);
}

}
