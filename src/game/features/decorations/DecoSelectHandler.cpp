/*
 * Decides what a tap on a decoration leads to, from whose farm is on screen, the input mode and
 * the state of the building. On another farm only buildings with pets react. At home the edit mode
 * selects finished decorations, while otherwise a tap selects a building site, reports a building
 * with pets, or collects from the decoration and calls a pet.
 */
#include "game/features/decorations/DecoSelectHandler.h"

#include "common/records/types/Deco.h"
#include "game/farm/FarmTaps.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/decorations/DecoListMediator.h"
#include "game/features/decorations/TreasureSign.h"
#include "game/features/gif/GifRecorderPopupMediator.h"
#include "game/model/EnvironmentData.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/screen/InputModeProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

DecoSelectHandler::DecoSelectHandler(Game& game)
    : Module(game) {
    observe(FarmTaps::DECO, [this](const Id& decoId) { run(decoId); });
}

void DecoSelectHandler::run(const Id& decoId) const {
    if (use<GifRecorderPopupMediator>().isOn()) return;
    const auto& decos = use<CurrentDecoListProxy>();
    const auto& mode = use<InputModeProxy>();
    const DecoRecord* deco = decos.find(decoId);
    if (!deco || decos.isLocked(*deco) || mode.is({InputModeProxy::CHARMBATTLE_INGAME})) return;
    // A decoration of unknown type goes on as one without pets.
    const common::DecoType* type = use<EnvironmentData>().typeOf(*deco);
    const bool housesPets = type && type->type == common::ItemCategory::SHEEPART,
               isComplete = deco->state == common::DecoState::COMPLETE;
    const auto select = [&] { use<SelectedObjectProxy>().setSelectedObject(DecoKey{decoId}); };

    if (!use<CurrentFarmInfoProxy>().isMyFarm()) {
        // A long press selects it there, to show its name. The end of that press is no tap.
        const bool isNamed = use<SelectedObjectProxy>().isSelected(DecoKey{decoId});
        return housesPets && !isNamed ? send(SHEEPART_TAPPED, decoId) : void();
    }
    // This returns before the steps below, so in the edit mode nothing is collected and no pet is
    // called.
    if (mode.is({InputModeProxy::EDIT_MODE})) return isComplete ? select() : void();
    farm().setPickUpObjectDragable(false);
    if (!isComplete) {
        select();
        // The site is selected even if its time is over; it is then completed by the same tap.
        if (use<TimeTexts>().getRemainTimeTextForDecoInfoPop(*deco) == TimeTexts::COMPLETE)
            use<DecoListMediator>().decoBuildCompeleteCallback(*deco);
    } else if (housesPets) {
        send(SHEEPART_TAPPED, decoId);
    } else {
        use<TreasureSign>().collect(*deco);
        callNearestPet(decoId);
    }
}

// Nobody comes to a floor tile: it lies in another layer than the sheep.
void DecoSelectHandler::callNearestPet(const Id& decoId) const {
    const auto deco = farm().getDeco(decoId);
    std::optional<Lanholm::PetKey> nearest;
    float least = std::numeric_limits<float>::max();
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) {
        const Lanholm::PetKey key = makePetId(pet);
        const auto node = farm().getPet(key);
        // Only the player's own grown pets in the AI state qualify, so a pet that is busy with
        // some other action isn't interrupted.
        if (!node || node->parent() != deco->parent() || !use<PetRules>().isMyPet(pet) ||
            use<PetRules>().isBaby(pet) || farm().getPetAction(key) != Lanholm::PET_ACTION_STATE_AI)
            continue;
        const float distance = (node->position() - deco->position()).length();
        // The comparison is strict, so the first of equally near pets wins: with distances 5, 3
        // and 3 the second pet goes.
        if (distance < least) {
            least = distance;
            nearest = key;
        }
    }
    if (nearest) farm().petMoveToTarget(*nearest, deco);
}

}
