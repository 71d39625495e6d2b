/*
 * Chains steps through callbacks: each step receives a function that starts the step after it, and
 * behind the last one `done` is called if it is set.
 */
#include "game/lib/SequenceCmd.h"

#include "game/lib/Game.h"

namespace game {

namespace {

// Shared by the pending callbacks, so the steps stay alive while one waits, even after the
// SequenceCmd is gone.
struct Run {
    std::vector<SequenceStep> steps;
    NextStep done;
};

void runFrom(const std::shared_ptr<const Run> run, std::size_t position) {
    if (position < run->steps.size())
        run->steps[position]([run, position] { runFrom(run, position + 1); });
    else if (run->done)
        run->done();
}

}

void SequenceCmd::run(NextStep done) const {
    runFrom(std::make_shared<const Run>(Run{cmdList_, std::move(done)}), 0);
}

SequenceStep CallFuncCmd(std::function<void()> f) {
    return [f = std::move(f)](const NextStep& next) {
        f();
        next();
    };
}

SequenceStep WaitTimeSeqCmd(Game& game, float seconds) {
    return [&game, seconds](NextStep next) { game.after(seconds, std::move(next)); };
}

}
