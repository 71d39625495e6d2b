#pragma once
#include "game/lib/Module.h"

namespace game {

struct UiEvent;

// The bubbles that explain the figures of an offer when one of them is tapped.
class ShopInfoBubbles : public Module {
public:
    explicit ShopInfoBubbles(Game& game);

private:
    void showBubble(const UiEvent& tap);
    void fadeOutBubble(const UiEvent& tap);
};

}
