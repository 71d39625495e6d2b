#pragma once
#include "game/lib/Module.h"

namespace game {

// Asks the player before candies are spent to end a wait, unless they ticked "don't ask again" this week.
class CandyQuestion : public Module {
public:
    using Module::Module;

    // The question's text takes the price and the candies held.
    void ask(int price, std::function<void()> onYes, const char* question = "ASK_USECASH");
    bool isSuppressed() const;

private:
    void suppress() const;
};

}
