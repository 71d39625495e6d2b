#include "game/farm/FarmTaps.h"

#include "game/farm/FarmObject.h"
#include "game/lib/NativeNotices.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/effects/EffectManager.h"

namespace game {

static constexpr int DIMMED = 200; // a field of at most this opacity takes no taps

FarmTaps::FarmTaps(Game& game)
    : Module(game) {
    observe(NativeNotices::SELECT_FARM_OBJECT, [this](const NativeNotices::Value& object) {
        onSelectGameObject(std::get<std::string>(object));
    });
    observe(NativeNotices::SELECT_FARM_TILE, [this](const NativeNotices::Value& value) {
        const auto& tile = std::get<std::string>(value);
        const common::Id x = tile.substr(0, tile.find('_')), y = tile.substr(tile.find('_') + 1);
        if (use<InputModeProxy>().isPlacing()) send(PLACE, Lanholm::TilePosition(x.number(), y.number()));
    });
}

// While a decoration is being placed other taps are ignored; with the HUD hidden, a tap only brings it back.
void FarmTaps::onSelectGameObject(const std::string& object) {
    auto& mode = use<InputModeProxy>();
    if (mode.isPlacingDeco()) return;
    if (mode.is({InputModeProxy::HIDE_UI})) return mode.update(InputModeProxy::DEFAULT);
    use<EffectManager>().wriggleEffect(route(object), {.rest = 1}); // another effect may be scaling it
}

// Returns the object's node. What is being placed has a negative id and takes no taps.
engine::NodePtr FarmTaps::route(const std::string& object) {
    const size_t bar = object.find('_');
    const std::string key = object.substr(bar + 1);
    const common::Id id = key;
    engine::NodePtr node;
    switch (common::Id(object.substr(0, bar)).number()) {
    case Lanholm::FARM_OBJECT_PET:
        send(PET, Lanholm::PetKey(key));
        return findOnMap(game(), Lanholm::PetKey(key));
    case Lanholm::FARM_OBJECT_DECO:
        if (id.number() < 0) return nullptr;
        node = findOnMap(game(), DecoKey{id});
        send(DECO, id);
        return node;
    case Lanholm::FARM_OBJECT_SLOT:
        if (id.number() < 0) return nullptr;
        node = findOnMap(game(), FieldKey{id});
        if (node && node->opacity() > DIMMED) send(FIELD, id);
        return node;
    }
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    return nullptr;
}

}
