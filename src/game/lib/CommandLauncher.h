#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

class Answer;
class BaseLanholmApiCmd;

// How a running command is shown to the player.
struct CommandProgress {
    std::string lock = {}; // the record acted on (lockKey): other commands for it are dropped meanwhile
    std::weak_ptr<engine::Node> node = {}; // the map node that carries the bar and that rewards fly from
    float seconds = 0;                     // minimum duration
    bool busy = false; // the busy indicator covers the screen until the command ends, however it ends
};

// Runs commands. Each completes when its answer has arrived and its minimum duration has passed.
class CommandLauncher : public Module {
public:
    static constexpr Notice<> BUSY_UPDATE{"CommandLauncher/busyUpdate"}; // isBusy() may have changed

    // The server has granted a command, and the lists have taken its answer (unless `appliesAnswer` is off).
    static constexpr Notice<Answer> ACCEPTED{"CommandLauncher/accepted"};

    using Module::Module;
    using Done = std::function<void(const Answer&)>;

    // A background request: no progress display, and nothing waits for it.
    void run(const BaseLanholmApiCmd& command, Done done);
    void run(const BaseLanholmApiCmd& command, CommandProgress progress, Done done);

    std::size_t workingCount() const { return working_.size(); }
    bool isBusy() const;
    bool isLocked(const std::string& lock) const;

    // Stops waiting for pending commands. Answers that still arrive are applied.
    void giveUp();
    void removeAllProgressBar();

private:
    struct Work;
    bool refuseAtOnce(const BaseLanholmApiCmd& command, const Done& done) const;
    void apply(const BaseLanholmApiCmd& command, const Answer& answer,
               const std::weak_ptr<engine::Node>& node = {}) const;
    void showProgress(const std::shared_ptr<Work>& work);
    void tryToEnd(const std::shared_ptr<Work>& work);
    void endBusy(Work& work) const;
    void removeBar(Work& work);

    std::vector<std::shared_ptr<Work>> working_;
};

}
