#pragma once
#include "engine/Geometry.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

namespace Lanholm {

// What lies and stands around a farm of a given size: fence, lane, stream, flowers, woods. The plan
// (art/farm/landscape.txt, which explains its own form) counts from the farm's edges, so that the land makes
// way as the farm grows.
class Landscape {
public:
    // From the lowest to the highest. MOVING, BY_DAY and BY_NIGHT hold animations.
    enum Layer { GRASS, FLAT, STANDING, MOVING, BY_DAY, BY_NIGHT };
    struct Thing {
        std::string picture;
        engine::Point at; // on the map
    };
    using Layers = std::array<std::vector<Thing>, 6>;

    static Landscape shipped(int farmSize);
    Landscape(std::string_view plan, int farmSize);

    const std::vector<Thing>& things(Layer layer) const { return layers_[layer]; } // in the order of the plan

private:
    class Reader;
    Layers layers_;
};

}
