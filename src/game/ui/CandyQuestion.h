#pragma once
#include "game/lib/Module.h"

namespace game {

// Asks the player before candies end the wait for a crop or a sheep's meal, or revive a withered crop, unless
// they ticked "don't ask again" in the last seven days.
class CandyQuestion : public Module {
public:
    using Module::Module;

    // The question's text takes the price and the candies that are left to spend. The answer to a command
    // pays its price, often seconds later. Until then the command keeps the token, and these candies are
    // spent.
    using OnYes = std::function<void(const Token& payment)>;
    void ask(int price, OnYes onYes, const char* question = "ASK_USECASH");
    bool isSuppressed() const;

private:
    void suppress() const;

    int64_t unpaid_ = 0; // candies
};

}
