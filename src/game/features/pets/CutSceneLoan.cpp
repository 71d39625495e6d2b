#include "game/features/pets/CutSceneLoan.h"

#include "game/farm/ZoomLayerControl.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/BgmMediator.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

Token CutSceneLoan::take(const EffectStateProxy::Reservation& effect, InputModeProxy::Mode mode) {
    use<EffectStateProxy>().setEffect(effect);
    use<InputModeProxy>().update(mode);
    music_ = use<BgmMediator>().push(BgmMediator::SILENCE);
    SoundMediator::allStopEffect();
    view_ = use<ZoomLayerControl>().borrow();
    return onRelease(game().whileRunning([this, type = effect.type, mode] { giveBack(type, mode); }));
}

// Whoever observes the finish may begin something new, so everything is given back before that notice. Only
// the pets are redrawn after it, as they look different until the effect has ended.
void CutSceneLoan::giveBack(EffectStateProxy::Type effect, InputModeProxy::Mode mode) {
    farm().releaseCameraFocusOn();
    view_.reset();
    music_.reset();
    farm().getCityFrontLayer()->setVisible(true);
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList())
        if (const auto figure = farm().getPet(makePetId(pet))) figure->setZ(0);
    if (use<InputModeProxy>().is({mode})) use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    send(EffectEventHandler::finishOf(effect));
    use<CurrentPetListMediator>().updateAllCurrentPet();
    farm().setPetVisible(true);
}

}
