#pragma once
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// Ends the visit of a pet on a farm that isn't its owner's. `kick` and `sendHome` do nothing while a
// command for the pet runs.
class PetVisits : public Module {
public:
    using Module::Module;

    // Kicks a thief off its field, and if the server agrees, sends it home.
    void kick(const PetRecord& pet, Done done = {}) const;
    void sendHome(const PetRecord& pet, bool isStealSuccess = false) const;

private:
    void act(const PetRecord& pet, Lanholm::PetAction action, Lanholm::PetFace face) const;
};

}
