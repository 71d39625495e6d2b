#pragma once
#include "game/lib/Module.h"

namespace game {

// The base of the modules that keep marks while their requests are under way. A request that fails on its
// way never calls back, so the marks must be dropped when that is reported.
class QuestRequests : public Module {
protected:
    explicit QuestRequests(Game& game);

private:
    virtual void forgetRequests() = 0;
};

}
