#include "game/features/decorations/DecoSelectHandler.h"

#include "game/farm/FarmTaps.h"
#include "game/features/decorations/DecoListMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/DecoLists.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"
#include "game/model/PetLists.h"
#include "game/model/PetRules.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

DecoSelectHandler::DecoSelectHandler(Game& game)
    : Module(game) {
    observe(FarmTaps::DECO, [this](const Id& decoId) { onTap(decoId); });
}

void DecoSelectHandler::onTap(const Id& decoId) const {
    const auto& decos = use<CurrentDecoListProxy>();
    const DecoRecord* deco = decos.find(decoId);
    if (!deco || use<CommandLauncher>().isLocked(lockKey(*deco)) || !use<CurrentFarmInfoProxy>().isMyFarm() ||
        !use<InputModeProxy>().is({InputModeProxy::DEFAULT}))
        return;
    if (decos.isBuilt(*deco))
        use<DecoListMediator>().completeBuilding(*deco);
    else if (deco->state == common::DecoState::COMPLETE)
        callNearestPet(decoId);
}

void DecoSelectHandler::callNearestPet(const Id& decoId) const {
    const auto deco = farm().getDeco(decoId);
    std::optional<Lanholm::PetKey> nearest;
    float least = std::numeric_limits<float>::max();
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) {
        const Lanholm::PetKey key = makePetId(pet);
        const auto node = farm().getPet(key);
        if (!node || !use<PetRules>().isMyPet(pet) || use<PetRules>().isBaby(pet) ||
            farm().getPetAction(key) != Lanholm::PET_ACTION_STATE_AI)
            continue;
        const float distance = (node->position() - deco->position()).length();
        if (distance < least) {
            least = distance;
            nearest = key;
        }
    }
    if (nearest) farm().petMoveToTarget(*nearest, deco);
}

}
