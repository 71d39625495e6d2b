#pragma once
#include "game/lib/Module.h"

namespace game {

// Asks the player before candies are spent to end a wait, unless they ticked "don't ask again" this week.
class CandyQuestion : public Module {
public:
    using Module::Module;

    void ask(int price, std::function<void()> onYes);

private:
    bool isSuppressed() const;
    void suppress() const;
};

}
