/*
 * Finds the map node for a key of any kind: std::visit picks the Finder overload that matches the
 * type held.
 */
#include "game/farm/FarmObject.h"

#include "game/lib/Game.h"
#include "lanholm/App.h"

namespace game {

namespace {

// A kind added to FarmObjectKey needs an overload here.
struct Finder {
    Lanholm::FarmFacade& farm;
    Lanholm::FarmObjectPtr operator()(const Lanholm::PetKey& pet) const { return farm.getPet(pet); }
    Lanholm::FarmObjectPtr operator()(const FieldKey& field) const { return farm.getSlot(field.fieldId); }
    Lanholm::FarmObjectPtr operator()(const DecoKey& deco) const { return farm.getDeco(deco.decoId); }
};

}

Lanholm::FarmObjectPtr findOnMap(const Game& game, const FarmObjectKey& object) {
    return std::visit(Finder{game.app().farm()}, object);
}

}
