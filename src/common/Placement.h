#pragma once
#include <array>
#include <cstdint>

namespace common {

struct Tile {
    int x = 0, y = 0;
    bool operator==(const Tile&) const = default;
};

// The tiles that an object covers, from its top tile on.
struct Footprint {
    int x = 0, y = 0, sizeX = 1, sizeY = 1;
};

// Floor objects and standing objects don't collide with each other.
enum class Layer { FLOOR, STANDING };

// The occupancy grid of a farm, which decides what may be placed where. Shared by the map and the server.
class Placement {
public:
    static constexpr int MAX_SIZE = 64;

    explicit Placement(int farmSize);

    void put(const Footprint& object, Layer layer) { add(object, layer, 1); }
    // Removes an object from the grid, freeing its tiles.
    void remove(const Footprint& object, Layer layer) { add(object, layer, -1); }

    bool isInside(const Footprint& object) const;
    bool isFree(const Footprint& object, Layer layer) const;

    // The object's own position, or the nearest one that is free; for a path, rather one that can be seen
    // than one below something that stands there. On a full farm its own position, clamped to the farm.
    Tile getEmptyArea(const Footprint& object, Layer layer) const;

private:
    using Rows = std::array<std::array<std::uint8_t, MAX_SIZE>, MAX_SIZE>;

    void add(const Footprint& object, Layer layer, int change);

    int farmSize_;
    std::array<Rows, 2> occupied_{}; // for each layer, how many objects cover each tile
};

}
