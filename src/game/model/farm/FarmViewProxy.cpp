#include "game/model/farm/FarmViewProxy.h"

#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

Token FarmViewProxy::lend() {
    Token loan = loan_.lock();
    if (!loan) loan_ = loan = onRelease(game().whileRunning([this] { giveBack(); }));
    farm().clearCity();
    untouchable_ = farm().setZoomLayerUntouchable();
    send(LENT);
    return loan;
}

// The pets come last: they look for free ground.
void FarmViewProxy::giveBack() {
    send(CurrentFarmInfoProxy::UPDATE, true);
    send(CurrentFieldListProxy::UPDATE);
    send(CurrentDecoListProxy::UPDATE);
    send(CurrentPetListProxy::UPDATE);
    send(RETURNED);
    untouchable_.reset();
}

}
