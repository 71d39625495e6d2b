#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

class BaseLanholmApiCmd;

// The care actions: touch, wash, shear, heal and feed a sheep, give a lamb its milk.
class PetCare : public Module {
public:
    using Module::Module;

    // Grants the pet's wish for a touch, a bath, milk, the shears or medicine; does nothing for any other.
    void give(const PetInstanceInfo& pet) const;
    // Grants the wish by another command, such as the one for a friend's pet.
    void give(const PetInstanceInfo& pet, const BaseLanholmApiCmd& command, Done done) const;
    // Thanks the friend who has helped the pet.
    void thank(const PetRecord& pet) const;
    // Throws the pet an item, which leaves the player's count at once. The pet is not locked meanwhile, so
    // that a second throw is sent, too.
    void feed(const PetRecord& pet, const common::Id& itemTypeId, Done done = {}) const;
    // Ends the pet's meal on a field at once, for candies.
    void passEat(const PetRecord& pet) const;

private:
    void serve(const PetRecord& pet, const BaseLanholmApiCmd& command, float seconds, Done done) const;
    void jumpForJoy(const Lanholm::PetKey& key) const;
    void lambDrank(const Lanholm::PetKey& key) const;
    void showGrowth(const PetRecord& lamb) const;
    void endMeal(const common::FieldRecord& field, const Token& payment) const;
};

}
