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

// Things that lie flat on the ground and things that stand on it do not get in each other's way.
enum class Layer { FLOOR, STANDING };

// Which tiles of a farm are taken, and so what may stand where: the same for the map and for the server.
class Placement {
public:
    static constexpr int MAX_SIZE = 64;

    explicit Placement(int farmSize);

    void put(const Footprint& object, Layer layer) { add(object, layer, 1); }
    // Takes up what was put: it is in nobody's way until it is put down again.
    void take(const Footprint& object, Layer layer) { add(object, layer, -1); }

    bool isInside(const Footprint& object) const;
    bool isFree(const Footprint& object, Layer layer) const;

    // The nearest place where the object may stand. On a full farm its own place, held inside the farm.
    Tile getEmptyArea(const Footprint& object, Layer layer) const;

private:
    using Rows = std::array<std::array<std::uint8_t, MAX_SIZE>, MAX_SIZE>;

    void add(const Footprint& object, Layer layer, int change);

    int farmSize_;
    std::array<Rows, 2> taken_{}; // objects on each tile
};

}
