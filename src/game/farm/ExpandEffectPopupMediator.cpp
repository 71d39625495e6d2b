#include "game/farm/ExpandEffectPopupMediator.h"

#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

void ExpandEffectPopupMediator::onOpen() {
    after(0.1f, [this] {
        farm().showCityExpandEffect(0.5f);
        send(SoundMediator::PLAY_EFFECT_SEQUENCE, SoundMediator::EXPAND_AREA);
    });
    after(2.1f, [this] { close(); });
}

}
