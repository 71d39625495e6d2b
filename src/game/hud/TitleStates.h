#pragma once
#include "game/lib/Module.h"

namespace game {

struct UiEvent;

// The HUD's states that show the title picture: "homeselect" for the moment before a restart, "title" and
// "login".
class TitleStates : public Module {
public:
    explicit TitleStates(Game& game);

private:
    void showVersion(const UiEvent& event);
    void showReady(const UiEvent& event);
    void logUserId();
};

}
