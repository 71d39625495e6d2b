#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// Dims the whole screen and takes all touches while somebody waits for an answer.
class BusyIndicatorMediator : public Module {
public:
    explicit BusyIndicatorMediator(Game& game);

    // Shown until the last token is gone. Put it into the function that waits for the answer: it goes with
    // it, also when no answer comes.
    //
    //     runAsyncCmd(command, [busy = use<BusyIndicatorMediator>().show()](const Answer&) { ... });
    [[nodiscard]] Token show();

private:
    std::shared_ptr<engine::Node> dimLayer_;
    std::weak_ptr<void> shown_;
};

}
