#pragma once
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// Care for another player's pet.
struct HelpFriendPetCmd : BaseLanholmApiCmd {
    HelpFriendPetCmd(const char* endpoint, const PetRecord& pet)
        : BaseLanholmApiCmd(endpoint, {{"recverId", pet.userId},
                                       {"senderId", PLAYER},
                                       {"senderFarmId", -1},
                                       {"farmId", pet.farmId},
                                       {"petId", pet.petId}}) {
        progressText = "PROGRESS_TXT10";
    }
};
struct HelpBathFriendPetCmd : HelpFriendPetCmd {
    explicit HelpBathFriendPetCmd(const PetRecord& pet)
        : HelpFriendPetCmd("HelpBathFriendPet.php", pet) {}
};
struct HelpJJujjuFriendPetCmd : HelpFriendPetCmd {
    explicit HelpJJujjuFriendPetCmd(const PetRecord& pet)
        : HelpFriendPetCmd("HelpJJujjuFriendPet.php", pet) {}
};

// What others have done on a farm. Its sender applies the answer, after a cut scene if one is playing.
struct CheckCurrentFarmFriendAction : BaseLanholmApiCmd {
    CheckCurrentFarmFriendAction(const Id& userId, const Id& farmId)
        : BaseLanholmApiCmd("checkCurrentFarmFriendAction.php",
                            {{"connectUserId", PLAYER}, {"userId", userId}, {"farmId", farmId}}) {
        appliesAnswer = false;
    }
};

}
