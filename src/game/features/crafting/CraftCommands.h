/*
 * Defines the requests that start, finish, speed up and extend crafting, and the one that combines
 * a pet. Those for a slot share the parameters of CraftCmd, and the refusal hook applies the
 * changes that come with a refused request.
 */
#pragma once
#include "common/records/Pet.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/DispatchResponseCmd.h"

namespace game {

// For `onRefusal`: applies what the server took although it refused the request.
inline bool applyChangesOfRefusal(Game& game, const Answer& answer) {
    game.use<DispatchResponseCmd>().run(answer);
    return false;
}

// Commands for one slot of a recipe.
struct CraftCmd : BaseLanholmApiCmd {
    // slotIndex is optional for StartCraftCmd alone, whose caller passes on the search for a free
    // slot, and that can come back empty. The others convert a plain int.
    CraftCmd(const char* endpoint, const Id& craftId, std::optional<int> slotIndex)
        : BaseLanholmApiCmd(endpoint, {{"userId", PLAYER}, {"slotIndex", slotIndex}, {"craftId", craftId}}) {
        onRefusal = applyChangesOfRefusal;
    }
};

struct StartCraftCmd : CraftCmd {
    StartCraftCmd(const Id& craftId, std::optional<int> slotIndex)
        : CraftCmd("startCraft.php", craftId, slotIndex) {}
};
struct FinishCraftCmd : CraftCmd {
    FinishCraftCmd(const Id& craftId, int slotIndex)
        : CraftCmd("finishCraft.php", craftId, slotIndex) {}
};
struct SkipCraftCmd : CraftCmd { // finishes it at once, for candies
    SkipCraftCmd(const Id& craftId, int slotIndex)
        : CraftCmd("skipCraft.php", craftId, slotIndex) {}
};
struct AddCraftSlotCmd : CraftCmd {
    AddCraftSlotCmd(const Id& craftId, int slotIndex)
        : CraftCmd("addCraftSlot.php", craftId, slotIndex) {
        // Takes back the hook that CraftCmd has set; the base constructor has already run, so this
        // assignment is the one that lasts.
        onRefusal = nullptr;
    }
};

struct DoCombinationCmd : BaseLanholmApiCmd {
    // Three of the parameters are of type Id, so the compiler won't notice if they are swapped.
    // The pet's own farm is sent apart from farmId.
    DoCombinationCmd(const Id& combinationId, const common::PetRecord& pet, const Id& dstPetTypeId,
                     const Id& farmId)
        : BaseLanholmApiCmd("doCombinationPet.php", {{"combinationId", combinationId},
                                                     {"petId", pet.petId},
                                                     {"petFarmId", pet.farmId},
                                                     {"dstPetTypeId", dstPetTypeId},
                                                     {"farmId", farmId},
                                                     {"userId", PLAYER}}) {
        onRefusal = applyChangesOfRefusal;
    }
};

}
