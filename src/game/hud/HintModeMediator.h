#pragma once
#include "game/hud/HintModeProxy.h"

#include <map>

namespace game {

// Shows a hint as a bubble below its counter, for a few seconds.
class HintModeMediator : public Module {
public:
    explicit HintModeMediator(Game& game);

private:
    void show(engine::Node& parent, HintModeProxy::Hint hint);
    void hide(HintModeProxy::Hint hint);
    void hideAll();

    std::map<HintModeProxy::Hint, std::weak_ptr<engine::Node>> bubbles_;
};

}
