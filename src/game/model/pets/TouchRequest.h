#pragma once
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

#include <optional>

namespace game {

// Now and then one of the player's grown sheep at home, which nobody has touched for a while, asks to be
// touched. It waits half a minute or longer; then another may have its turn.
class TouchRequest : public Module {
public:
    explicit TouchRequest(Game& game);

    bool isAsking(const PetRecord& pet) const;

private:
    void tick();
    void pick(const std::optional<Lanholm::PetKey>& butNot);
    void wait();
    bool wantsTouch(const PetRecord& pet) const;

    std::optional<Lanholm::PetKey> target_;
    int touchDelay_ = 0, nextCheckDelay_ = 0; // ticks since the last change, and until the next
};

}
