#pragma once
#include "game/lib/Module.h"

namespace game {

struct UiEvent;

// The HUD's "login" state, in which a developer types a user id. A player's build never starts it.
class TestLogin : public Module {
public:
    explicit TestLogin(Game& game);

private:
    void showIdBox(const UiEvent& event);
    void logIn(const UiEvent& tap);
};

}
