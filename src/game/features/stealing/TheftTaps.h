#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// The taps that have to do with stealing: on another player's ripe crop, on a thief, and on the field that a
// thief is eating.
class TheftTaps : public Module {
public:
    explicit TheftTaps(Game& game);

private:
    void onFriendField(const common::Id& fieldId) const;
    void onRipeField(const common::FieldRecord& field) const;
    void onEatenField(const common::FieldRecord& field) const;
    void onFriendPet(const Lanholm::PetKey& key) const;
    void onThiefAtHome(const Lanholm::PetKey& key) const;
    void holdPopups() const;
};

}
