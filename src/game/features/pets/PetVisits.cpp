/*
 * Ends a pet's visit with server commands, while the figure on the farm acts out what happens. A
 * kick that succeeds goes on to sendHome(), which runs the return command and reports the removed
 * pets to the farm's room. Both commands take the same lock for the pet, so they can't overlap.
 */
#include "game/features/pets/PetVisits.h"

#include "game/features/pets/CurrentPetListMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/model/farm/FarmSocket.h"
#include "game/model/friends/knownUser.h"
#include "game/model/pets/PetCommands.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using namespace Lanholm;

namespace {

// userId is the owner of the pet, while actorUserId is the player who ends the visit.
struct VisitorCmd : BaseLanholmApiCmd {
    VisitorCmd(const char* endpoint, const PetRecord& pet, const std::vector<Parameter>& more)
        : BaseLanholmApiCmd(
              endpoint,
              {{"userId", pet.userId}, {"farmId", pet.farmId}, {"petId", pet.petId}, {"actorUserId", PLAYER}},
              more) {}
};

// `ownerName` is the name of the farm's owner in both commands.
struct KickPetCmd : VisitorCmd {
    KickPetCmd(const PetRecord& pet, const std::string& ownerName)
        : VisitorCmd("kickPet.php", pet, {{"name", ownerName}}) {
        progressText = "PROGRESS_TXT16";
    }
};

struct ReturnPetCmd : VisitorCmd {
    ReturnPetCmd(const PetRecord& pet, bool isStealSuccess, const std::string& ownerName,
                 const std::string& thiefName)
        : VisitorCmd(
              "returnPet.php", pet,
              {{"isStealSuccess", isStealSuccess}, {"ownerName", ownerName}, {"thiefName", thiefName}}) {
        progressText = "PROGRESS_TXT6";
    }
};

}

void PetVisits::kick(const PetRecord& pet, Done done) const {
    // `done` isn't called in this case, so a caller mustn't count on hearing back.
    if (use<CommandLauncher>().isLocked(lockKey(pet))) return;
    const PetKey key = makePetId(pet);
    farm().setPetEffectIconType(key, PET_EFFECT_ICON_NONE); // it would hide what the progress bar says
    farm().setPetEffectAnimationType(key, PET_EFFECT_ANIMATION_KICK);
    act(pet, PET_ACTION_STATE_FUN, PET_FACE_STATE_FRIGHTEN);
    // The callback holds copies of the record and the key, because the caller's reference needn't
    // outlive the command.
    runAsyncCmd(KickPetCmd(pet, knownUser(game(), pet.currentUserId).name),
                {.lock = lockKey(pet), .node = farm().getPet(key), .seconds = EffectTime::KICK},
                [this, pet, key, done = std::move(done)](const Answer& answer) {
                    farm().setPetEffectAnimationType(key, PET_EFFECT_ANIMATION_NONE);
                    if (!answer.ok()) use<CurrentPetListMediator>().updatePet(key); // shows its wish again
                    // Shown after a failure too; after a success sendHome() replaces it at once.
                    act(pet, PET_ACTION_STATE_PAIN, PET_FACE_STATE_FRIGHTEN);
                    // Works only if the kick's lock is released before this callback runs, as
                    // sendHome() returns early on a locked pet. The default marks the theft as not
                    // successful.
                    if (answer.ok()) sendHome(pet);
                    // Reports the kick alone: the way home has only just begun, and its failure
                    // isn't passed on.
                    if (done) done(answer);
                });
}

void PetVisits::sendHome(const PetRecord& pet, bool isStealSuccess) const {
    if (use<CommandLauncher>().isLocked(lockKey(pet))) return;
    const PetKey key = makePetId(pet);
    farm().setPetEffectIconType(key, PET_EFFECT_ICON_NONE);
    act(pet, PET_ACTION_STATE_FUN, PET_FACE_STATE_HAPPY);
    // currentUserId leads to the farm's owner and userId to the pet's, whose name is sent as
    // thiefName.
    runAsyncCmd(ReturnPetCmd(pet, isStealSuccess, knownUser(game(), pet.currentUserId).name,
                             knownUser(game(), pet.userId).name),
                {.lock = lockKey(pet), .node = farm().getPet(key), .seconds = EffectTime::RETURN},
                [this, pet, key](const Answer& answer) {
                    // A pet that has come home to the farm on screen was drawn anew by the answer.
                    if (!answer.ok()) {
                        use<CurrentPetListMediator>().updatePet(key);
                        act(pet, PET_ACTION_STATE_AI, PET_FACE_STATE_HAPPY);
                    }
                    use<FarmSocket>().sendToRoom(pet.farmId, "updatedPets", answer["removedPets"]);
                });
}

void PetVisits::act(const PetRecord& pet, PetAction action, PetFace face) const {
    farm().setPetAction(makePetId(pet), action);
    farm().setPetFace(makePetId(pet), face);
}

}
