/*
 * Describes the requests that act on one pet, each as an endpoint with its parameters. PetCmd
 * names the pet by owner, farm and pet id and sets the progress text, and PetCmdAtHome adds a
 * condition on the farm. The commands below add only what their endpoint needs beyond that, such
 * as who acts.
 */
#pragma once
#include "common/records/Field.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

inline std::string lockKey(const PetRecord& pet) { return "pet_" + makePetId(pet).text; }

// Commands for pets.
struct PetCmd : BaseLanholmApiCmd {
    // `userId` is the pet's owner here, not the player. Commands that a friend may send therefore
    // name the player in a parameter of their own, such as `actorUserId`.
    PetCmd(const char* endpoint, const PetRecord& pet, const char* progress,
           const std::vector<Parameter>& more = {})
        : BaseLanholmApiCmd(
              endpoint,
              {{"lang", LANGUAGE}, {"userId", pet.userId}, {"farmId", pet.farmId}, {"petId", pet.petId}},
              more) {
        progressText = progress;
    }
};

// A command that is sent only on the farm of the pet's owner.
struct PetCmdAtHome : PetCmd {
    PetCmdAtHome(const char* endpoint, const PetRecord& pet, const char* progress = nullptr,
                 const std::vector<Parameter>& more = {})
        : PetCmd(endpoint, pet, progress, more) {
        // Only the owner's id is handed over for this check, not the pet's farm id.
        canBeSent = onFarmOf(pet.userId);
    }
};

struct TouchPetCmd : PetCmd {
    explicit TouchPetCmd(const PetRecord& pet)
        : PetCmd("touchPet.php", pet, "PROGRESS_TXT2", {{"actorUserId", PLAYER}}) {}
};
struct BathPetCmd : PetCmd {
    explicit BathPetCmd(const PetRecord& pet)
        : PetCmd("bathPet.php", pet, "PROGRESS_TXT1") {}
};
struct JjujjuPetCmd : PetCmd { // milk for a lamb
    explicit JjujjuPetCmd(const PetRecord& pet)
        : PetCmd("jjujjuPet.php", pet, "PROGRESS_TXT14", {{"actorUserId", PLAYER}}) {}
};
struct CheckHelpFriendPet : PetCmd { // thanks for a friend's help
    explicit CheckHelpFriendPet(const PetRecord& pet)
        : PetCmd("checkHelpFriendPet.php", pet, "PROGRESS_TXT15") {}
};
struct ExtractPetOutputCmd : PetCmdAtHome { // its wool
    explicit ExtractPetOutputCmd(const PetRecord& pet)
        : PetCmdAtHome("harvestWool.php", pet, "PROGRESS_TXT5") {}
};
// Names the player as `healUserId`, and sends the pet's `currentFarmId` besides the `farmId` that
// PetCmd already gives.
struct HealPetCmd : PetCmd {
    explicit HealPetCmd(const PetRecord& pet)
        : PetCmd("healPet.php", pet, "PROGRESS_TXT3",
                 {{"healUserId", PLAYER}, {"currentFarmId", pet.currentFarmId}}) {}
};
// Built on the base command, not on PetCmd: `userId` is the player here, and neither the pet's
// owner nor a language is sent.
struct FeedItemCmd : BaseLanholmApiCmd {
    FeedItemCmd(const PetRecord& pet, const Id& itemTypeId)
        : BaseLanholmApiCmd("feedItem.php", {{"userId", PLAYER},
                                             {"farmId", pet.farmId},
                                             {"petId", pet.petId},
                                             {"itemTypeId", itemTypeId}}) {}
};
// The field needs its own user and farm ids, since its owner may differ from the pet's.
struct FeedPetCmd : PetCmd { // from a field, the player's or a friend's
    FeedPetCmd(const PetRecord& pet, const common::FieldRecord& field, const std::string& playerName)
        : PetCmd("feedPet.php", pet, nullptr,
                 {{"name", playerName},
                  {"fieldUserId", field.userId},
                  {"fieldFarmId", field.farmId},
                  {"fieldId", field.fieldId}}) {}
};
struct UpdatePetCmd : PetCmd { // fetches its current state
    explicit UpdatePetCmd(const PetRecord& pet)
        : PetCmd("getPet.php", pet, nullptr) {
        appliesAtOnce = true; // applied later, the answer's elapsed times would be old
    }
};

}
