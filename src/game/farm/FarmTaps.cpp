#include "game/farm/FarmTaps.h"

#include "game/farm/FarmObject.h"
#include "game/lib/NativeNotices.h"
#include "game/model/InputModeProxy.h"
#include "game/ui/effects/EffectManager.h"

namespace game {

FarmTaps::FarmTaps(Game& game)
    : Module(game) {
    observe(NativeNotices::SELECT_FARM_OBJECT, [this](const NativeNotices::Value& object) {
        onSelectGameObject(std::get<std::string>(object));
    });
}

// While a decoration is being placed other taps are ignored; with the HUD hidden, a tap only brings it back.
void FarmTaps::onSelectGameObject(const std::string& object) {
    const auto& mode = use<InputModeProxy>();
    if (mode.isPlacingDeco() || mode.is({InputModeProxy::HIDE_UI})) return;
    const size_t bar = object.find('_');
    const std::string key = object.substr(bar + 1);
    engine::NodePtr tapped;
    switch (std::stoi(object.substr(0, bar))) {
    case Lanholm::FARM_OBJECT_PET:
        tapped = findOnMap(game(), Lanholm::PetKey(key));
        send(PET, Lanholm::PetKey(key));
        break;
    case Lanholm::FARM_OBJECT_SLOT:
        tapped = findOnMap(game(), FieldKey{key});
        send(FIELD, common::Id(key));
        break;
    case Lanholm::FARM_OBJECT_DECO:
        tapped = findOnMap(game(), DecoKey{key});
        send(DECO, common::Id(key));
        break;
    }
    use<EffectManager>().wriggleEffect(tapped);
}

}
