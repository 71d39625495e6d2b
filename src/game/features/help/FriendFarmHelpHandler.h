#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// Taps that help on a friend's or an NPC's farm: a bath, milk for a lamb, new life for a withered crop. The
// server only counts what is done for an NPC; the game changes that farm itself.
class FriendFarmHelpHandler : public Module {
public:
    explicit FriendFarmHelpHandler(Game& game);

private:
    void onPetTap(const Lanholm::PetKey& key);
    void onFieldTap(const common::Id& fieldId) const;
    // Tells the player why, if they may not. `promised` points are spent, but not answered yet.
    bool mayHelp(int promised) const;

    void helpFriendPet(const PetInstanceInfo& pet);
    void helpNpcPet(const PetInstanceInfo& pet) const;
    void recoverFriendCrop(const common::FieldRecord& field) const;
    void recoverNpcCrop(const common::FieldRecord& field) const;

    int currentHelpingFriendActionCnt_ = 0; // helps for pets that await their answer
};

}
