#pragma once
#include "game/lib/Module.h"

namespace game {

// Tips about the game, to read while a farm loads.
class HintContentProxy : public Module {
public:
    explicit HintContentProxy(Game& game);

    std::string getRandomHint() const; // in the player's language

private:
    std::vector<std::string> hints_;
};

}
