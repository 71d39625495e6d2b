#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

class Answer;
class BaseLanholmApiCmd;

// How the player sees a command at work.
struct Progress {
    std::string lock = {}; // of the record acted on (lockKey): meanwhile, others for it are dropped
    std::weak_ptr<engine::Node> node = {}; // on the map: carries the bar, and what was won flies from it
    float seconds = 0;                     // it takes at least so long
    bool busy = false; // the busy indicator covers the screen until the command ends, however it ends
};

// The commands at work. Each ends when both its answer and its time are there.
class CommandLauncher : public Module {
public:
    static constexpr Notice<> BUSY_UPDATE{"CommandLauncher/busyUpdate"}; // isBusy() may have changed

    using Module::Module;
    using Done = std::function<void(const Answer&)>;

    // For the game's own questions: the player sees nothing, and nothing waits for them.
    void run(const BaseLanholmApiCmd& command, Done done);
    void run(const BaseLanholmApiCmd& command, Progress progress, Done done);

    std::size_t workingCount() const { return working_.size(); }
    bool isBusy() const;
    bool isLocked(const std::string& lock) const;

    // Nobody waits any more for commands that may never be answered. What is answered all the same still
    // counts.
    void giveUp();

private:
    struct Work;
    void showProgress(const std::shared_ptr<Work>& work, const char* text);
    void tryToEnd(const std::shared_ptr<Work>& work);
    void endBusy(Work& work) const;
    void removeBar(Work& work);

    std::vector<std::shared_ptr<Work>> working_;
};

}
