#pragma once
#include "common/Token.h"
#include "game/lib/SequenceCmd.h"

#include <memory>

namespace game {

// A farm load in progress; the game timer pauses meanwhile. The ticket goes along with each request of the
// load, so that the load is over when one of them is never answered.
class FarmLoad {
public:
    using Ticket = std::shared_ptr<common::Token>;

    Ticket begin(common::Token hold) {
        Ticket ticket = std::make_shared<common::Token>(std::move(hold));
        current_ = ticket;
        return ticket;
    }
    bool running() const { return !current_.expired(); }
    // False for a late response to a load that has ended.
    bool isCurrent(const Ticket& ticket) const { return current_.lock() == ticket; }
    void end() {
        if (const Ticket ticket = current_.lock()) ticket->reset();
        current_.reset();
    }

    // Runs the steps and then `done`, but nothing more once the load has ended.
    void runSteps(const Ticket& ticket, const std::vector<SequenceStep>& steps, NextStep done) const;

private:
    std::weak_ptr<common::Token> current_;
};

// Frees the pictures and animations that only the last farm needed.
void ReleaseUnusedDataCmd(const NextStep& next);

}
