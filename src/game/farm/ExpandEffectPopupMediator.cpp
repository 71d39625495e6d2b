#include "game/farm/ExpandEffectPopupMediator.h"

#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

void ExpandEffectPopupMediator::show() {
    push([this] {
        game().after(0.1f, [this] {
            farm().showCityExpandEffect(0.5f);
            send(SoundMediator::PLAY_EFFECT, SoundMediator::EXPAND_AREA);
        });
        game().after(2.1f, [this] { close(); });
    });
}

engine::NodePtr ExpandEffectPopupMediator::getNode() { return engine::make<Lanholm::UIFlowTouchedLayer>(); }

}
