#pragma once
#include "game/lib/Module.h"

namespace game {

// Asks the player before candies end the wait for a crop or a sheep's meal, or revive a withered crop, unless
// they ticked "don't ask again" in the last seven days.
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
