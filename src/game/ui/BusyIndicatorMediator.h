#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// Dims the whole screen and takes all touches while the player has to wait. A server command asks for it with
//
//     runAsyncCmd(command, {.busy = true}, done);
class BusyIndicatorMediator : public Module {
public:
    explicit BusyIndicatorMediator(Game& game);

    // For other waits, such as the store's: shown until the last token is gone.
    [[nodiscard]] Token show();
    bool isShown() const { return !shown_.expired(); }
    // Uncovers the screen, whoever holds a token: after a network error, whose message box has to be
    // answered.
    void hideAll();

private:
    std::shared_ptr<engine::Node> dimLayer_, icon_;
    std::weak_ptr<void> shown_;
    int round_ = 0; // tokens from before the last hideAll count no more
    Token forCommands_;
};

}
