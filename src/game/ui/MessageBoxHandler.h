#pragma once
#include "game/lib/Module.h"

namespace game {

// The buttons of the message box.
class MessageBoxHandler : public Module {
public:
    explicit MessageBoxHandler(Game& game);

private:
    template <auto ANSWER> void answer();
    void onCheck();
};

}
