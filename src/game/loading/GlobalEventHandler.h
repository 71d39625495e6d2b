#pragma once
#include "game/lib/Module.h"

namespace game {

// What the player hears when something goes wrong outside a single screen, and the way back into the game.
class GlobalEventHandler : public Module {
public:
    explicit GlobalEventHandler(Game& game);

private:
    void showError(const char* textKey, const char* titleKey, std::function<void()> then) const;
    void onNetworkError() const;
    void reload() const;
};

}
