#pragma once
#include "lanholm/farm/FarmFacade.h"

#include <variant>

namespace game {

class Game;

// Identifies an object of the current farm by kind and key. Lanholm::GHOST is the field or decoration being
// placed.
struct FieldKey {
    common::Id fieldId;
    bool operator==(const FieldKey&) const = default;
};
struct DecoKey {
    common::Id decoId;
    bool operator==(const DecoKey&) const = default;
};
using FarmObjectKey = std::variant<Lanholm::PetKey, FieldKey, DecoKey>;

// The object's node on the map; null when it isn't there (any more).
Lanholm::FarmObjectPtr findOnMap(const Game& game, const FarmObjectKey& object);

}
