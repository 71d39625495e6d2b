/*
 * Takes leave of a pet in two steps. begin opens the shop's popup with an offer that carries a
 * callback, and when the popup runs it, sell makes the last checks and sends the sale. Neither of
 * them looks at the battle team, so isKeptByTeam has to be asked before begin.
 */
#include "game/features/shop/PetFarewell.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/LockConditions.h"
#include "game/ui/MessageBox.h"
#include "lanholm/Analytics.h"
#include "lanholm/App.h"

namespace game {

bool PetFarewell::isKeptByTeam(const PetRecord& pet) const {
    if (!use<CharmBattlePetInfoListProxy>().getBattleSlotNum(pet.petId)) return false;
    use<MessageBox>().tell("CHARM_BATTLE_DIARY_PET");
    return true;
}

void PetFarewell::begin(const PetRecord& pet, const char* popupState, const BaseLanholmApiCmd& sale,
                        Done done) const {
    // The callback runs long after begin has returned, so it holds its own copies of the pet, the
    // sale and done.
    const offer::Farewell farewell{pet, [=, this] { sell(pet, sale, done); }, popupState};
    const auto open = [this, farewell] { use<ShopPopupWindowMediator>().show(farewell); };
    // Level 1 opens the popup at once; from level 2 the player has to agree to a warning first.
    if (pet.charmBattleLevel < 2) return open();
    use<MessageBox>().ask(use<LocalizeManager>().getString("TXT_SELLPET_CHECK_LEVEL", pet.charmBattleLevel),
                          open);
}

// A stocked pet has nothing on the map that could carry a progress bar or an effect.
void PetFarewell::sell(const PetRecord& pet, const BaseLanholmApiCmd& sale, Done done) const {
    // The same key goes into the progress below, so a second confirmation for this pet is dropped
    // while its command runs.
    if (use<CommandLauncher>().isLocked(lockKey(pet))) return;
    const auto& check = use<EnvironmentData>().typeOf(pet)->sellCheck;
    if (check && use<LockConditions>().isLock(check->lockBy))
        return use<MessageBox>().tell("TXT_CANNOT_SELL_PET", use<LockConditions>().lockText(check->lockBy));
    if (use<OwnerPetListProxy>().getTotalPetCount() < 1)
        return use<MessageBox>().tell("CANNOT_SELL_LAST_PET");

    const CommandProgress progress{.lock = lockKey(pet), .seconds = EffectTime::SELL, .busy = true};
    runAsyncCmd(sale, progress, [this, done](const Answer& answer) {
        // done gets the answer even if it lists no removed pet; only the tracking is skipped then.
        if (const auto sold = answer.list<PetRecord>("removedStockPets"); !sold.empty())
            game().app().tracker().trackEvent("Pet", "sell", sold.front().petTypeId.text(), 1);
        done(answer);
    });
}

}
