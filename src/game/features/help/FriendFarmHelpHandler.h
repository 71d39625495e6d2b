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
    void onFieldTap(const common::Id& fieldId);
    bool mayHelp() const; // tells the player why, if they may not
    // Until the returned function is called, the help takes one of the points left.
    Done countUntilAnswered();

    void helpFriendPet(const PetInstanceInfo& pet);
    void helpNpcPet(const PetInstanceInfo& pet) const;
    void recoverFriendCrop(const common::FieldRecord& field);
    void recoverNpcCrop(const common::FieldRecord& field) const;

    int currentHelpingFriendActionCnt_ = 0; // helps that await their answer
};

}
