/*
 * Chains the steps of a farm load so that ending the load stops the chain, and frees what is no
 * longer in use.
 */
#include "game/loading/FarmLoad.h"

#include "engine/Engine.h"
#include "engine/Pictures.h"
#include "lanholm/pim/PimFileContent.h"

namespace game {

void FarmLoad::runSteps(const Ticket& ticket, const std::vector<SequenceStep>& steps, NextStep done) const {
    const SequenceStep whileCurrent = [this, ticket](const NextStep& next) {
        if (isCurrent(ticket)) next();
    };
    std::vector<SequenceStep> guarded;
    // Steps A and B become A, check, B, check: if the load ends during A, its `next` starts
    // neither B nor `done`.
    for (const SequenceStep& step : steps) guarded.insert(guarded.end(), {step, whileCurrent});
    SequenceCmd(std::move(guarded)).run(std::move(done));
}

void ReleaseUnusedDataCmd(const NextStep& next) {
    engine::Engine::get().pictures().releaseUnused();
    Lanholm::PimFileContent::releaseUnused();
    next();
}

}
