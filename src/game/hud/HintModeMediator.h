#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <string>

namespace game {

// Bubbles below the counters of the HUD, each of which explains its counter for a few seconds.
class HintModeMediator : public Module {
public:
    explicit HintModeMediator(Game& game);

    // While a component's bubble shows, it gets no second one.
    void showHint(engine::Node& component, std::string text);

private:
    void hideAll();

    std::vector<std::weak_ptr<engine::Node>> bubbles_;
};

}
