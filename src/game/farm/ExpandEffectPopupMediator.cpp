#include "game/farm/ExpandEffectPopupMediator.h"

#include "game/farm/ZoomLayerControl.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

void ExpandEffectPopupMediator::onOpen() {
    after(0.1f, [this] { // the shop has closed
        showWholeFarm();
        farm().showCityExpandEffect(0.5f);
        send(SoundMediator::PLAY_EFFECT_SEQUENCE, SoundMediator::EXPAND_AREA);
    });
    after(2.1f, [this] { close(); });
}

// The new land of a large farm may lie off the screen.
void ExpandEffectPopupMediator::showWholeFarm() {
    if (!use<InputModeProxy>().shows(InputModeProxy::MAP)) return;
    auto& zoom = use<ZoomLayerControl>();
    keepWhileOpen(zoom.borrow());
    zoom.showWholeFarm();
}

}
