#pragma once
#include "game/lib/Module.h"

namespace game {

// Proposes names for new pets, in the language of the run (assets/text/names_LANGUAGE.txt).
class PetDefaultNameProxy : public Module {
public:
    explicit PetDefaultNameProxy(Game& game);

    std::string getRandomName() const;
    std::string getFreshName() const; // that none of the player's sheep has, while there is one

private:
    std::vector<std::string> names_;
};

}
