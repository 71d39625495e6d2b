#pragma once
#include <functional>
#include <vector>

namespace game {

class Game;

// One step of a sequence. It calls `next` once, when it is done; if it drops `next`, as a request does after
// a network error, the sequence ends there.
using NextStep = std::function<void()>;
using SequenceStep = std::function<void(NextStep next)>;

// Runs steps one after another. A step that is done at once starts the next inside the same call.
//
//     SequenceCmd({WaitTimeSeqCmd(game(), 1), CallFuncCmd([this] { show(); })}).run(done);
class SequenceCmd {
public:
    explicit SequenceCmd(std::vector<SequenceStep> steps)
        : cmdList_(std::move(steps)) {}

    // The object need not outlive the call.
    void run(NextStep done = {}) const;
    // A sequence is a step too.
    void operator()(NextStep next) const { run(std::move(next)); }

private:
    std::vector<SequenceStep> cmdList_;
};

SequenceStep CallFuncCmd(std::function<void()> f);
// 0 seconds end when the schedules run next, in this frame or the next.
SequenceStep WaitTimeSeqCmd(Game& game, float seconds);

}
