/*
 * Sends commands and, for those with a progress display, holds the effects back until the answer
 * and the minimum duration are both there. Such a command lives in a Work that working_, the timer
 * and the server callback share; the answer and the timer each call tryToEnd, and the later one
 * completes it. Locks and the busy state are read from working_ rather than stored apart.
 */
#include "game/lib/CommandLauncher.h"

#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/ServerConnection.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

namespace {

constexpr float BAR_SCALE = 0.8f;

}

struct CommandLauncher::Work {
    BaseLanholmApiCmd command;
    CommandProgress progress;
    Done done;
    std::optional<Answer> answer = {};
    bool timeIsOver = false;
    engine::NodePtr bar = {};
};

void CommandLauncher::run(const BaseLanholmApiCmd& command, Done done) {
    if (refuseAtOnce(command, done)) return;
    use<ServerConnection>().callServerURL(command, [this, command, done](const Answer& answer) {
        apply(command, answer);
        if (done) done(answer);
    });
}

void CommandLauncher::run(const BaseLanholmApiCmd& command, CommandProgress progress, Done done) {
    // A locked command is dropped without a word to its sender, while one that canBeSent refuses
    // still calls `done`.
    if (isLocked(progress.lock) || refuseAtOnce(command, done)) return;
    const auto work = std::make_shared<Work>(Work{command, std::move(progress), std::move(done)});
    working_.push_back(work);
    showProgress(work);
    if (work->progress.busy) send(BUSY_UPDATE);
    // After a network error the callback below is destroyed without having been called. `request` goes with
    // it and ends the busy indicator.
    const Token request = onRelease(game().whileRunning([this, work] {
        // With an answer, the minimum duration may still be running, so the indicator is left to
        // tryToEnd.
        if (!work->answer) endBusy(*work);
    }));
    use<ServerConnection>().callServerURL(command, [this, work, request](const Answer& answer) {
        work->answer = answer;
        if (work->command.appliesAtOnce) apply(work->command, answer);
        tryToEnd(work);
    });
}

bool CommandLauncher::refuseAtOnce(const BaseLanholmApiCmd& command, const Done& done) const {
    if (!command.canBeSent || command.canBeSent(game())) return false;
    if (done) done(Answer::refusal("not on this farm"));
    return true;
}

void CommandLauncher::apply(const BaseLanholmApiCmd& command, const Answer& answer,
                            const std::weak_ptr<engine::Node>& node) const {
    // A refusal changes nothing here, but the callers still hand it to the sender's callback.
    if (!answer.ok()) return;
    if (command.beforeDispatch) command.beforeDispatch(game(), answer);
    if (command.appliesAnswer) use<DispatchResponseCmd>().run(answer, node);
    send(ACCEPTED, answer);
}

void CommandLauncher::showProgress(const std::shared_ptr<Work>& work) {
    const char* text = work->command.progressText;
    const float seconds = work->progress.seconds;
    const auto timeIsOver = [this, work] {
        work->timeIsOver = true;
        tryToEnd(work);
    };
    // Without a minimum duration the answer alone completes the command. This runs before the
    // request is sent, so there is nothing to end yet.
    if (seconds <= 0) {
        work->timeIsOver = true;
    } else if (const engine::NodePtr object = work->progress.node.lock()) {
        const std::string words = text ? use<LocalizeManager>().getString(text) : "";
        work->bar = farm().attachProgressUI(object, seconds, words, game().whileRunning(timeIsOver));
        work->bar->setScale(BAR_SCALE);
    } else {
        // Without a node, or when it is gone, the same time passes with no bar.
        game().after(seconds, timeIsOver);
    }
}

// With a duration of 1 second and an answer after 0.3, the first call returns and the timer's call
// does the work.
void CommandLauncher::tryToEnd(const std::shared_ptr<Work>& work) {
    if (!work->answer || !work->timeIsOver) return;
    removeBar(*work);
    endBusy(*work);
    // This Work is still in working_ during the callback. Clearing its lock first lets the
    // callback send another command for the same record.
    work->progress.lock.clear();
    // The command counts as working until its callback has returned or thrown.
    const Token counted = onRelease([&] { std::erase(working_, work); });
    if (!work->command.appliesAtOnce) apply(work->command, *work->answer, work->progress.node);
    if (work->done) work->done(*work->answer);
}

bool CommandLauncher::isBusy() const {
    return std::ranges::any_of(working_, [](const auto& work) { return work->progress.busy; });
}

void CommandLauncher::endBusy(Work& work) const {
    // Several paths may end the same Work; the exchange lets only the first of them send the
    // notice.
    if (std::exchange(work.progress.busy, false)) send(BUSY_UPDATE);
}

bool CommandLauncher::isLocked(const std::string& lock) const {
    return !lock.empty() && std::any_of(working_.begin(), working_.end(),
                                        [&](const auto& work) { return work->progress.lock == lock; });
}

void CommandLauncher::giveUp() {
    removeAllProgressBar();
    // working_ is emptied before the notices go out, so observers that ask isBusy get false.
    // Pending callbacks hold their own Work and can still apply a late answer.
    for (const auto& work : std::exchange(working_, {})) endBusy(*work);
}

void CommandLauncher::removeAllProgressBar() {
    for (const auto& work : working_) removeBar(*work);
}

void CommandLauncher::removeBar(Work& work) {
    if (work.bar) farm().removeProgressUI(work.bar);
    // After giveUp, a late answer comes through here again and must find no bar.
    work.bar.reset();
}

}
