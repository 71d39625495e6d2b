/*
 * Takes the temporary inventory from the server's answers, at login and with later changes, and
 * asks the server about it when OwnerInfoProxy reports that it has expired.
 */
#include "game/features/inventory/TempInvenListProxy.h"

#include "game/features/inventory/InventoryCommands.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

TempInvenListProxy::TempInvenListProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "updatedTempInvens");
    removeListFrom("removedTempInvens");
    on(DispatchResponseCmd::CHANGES, "updatedTempInvens",
       [this](const auto& changed) { updateTempInvenList(changed); });
    observe(OwnerInfoProxy::TEMP_INVEN_EXPIRED, [this] { onExpired(); });
}

// What the player is placing or selling isn't taken out of their hands.
void TempInvenListProxy::onExpired() const {
    const bool isInHand = use<InputModeProxy>().isPlacingDeco() || use<InventoryPopupMediator>().isOpen();
    // A skipped request isn't noted down; the next TEMP_INVEN_EXPIRED leads to the next attempt.
    if (getListNum() == 0 || isInHand) return;
    runAsyncCmd(GetRecmTempInvenListCmd(use<OwnerFarmInfoProxy>()->farmId), CommandProgress{.busy = true});
}

}
