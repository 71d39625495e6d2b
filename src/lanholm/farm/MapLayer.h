#pragma once
#include "lanholm/farm/FarmField.h"

namespace Lanholm {

// A layer of map objects, depth-sorted from back to front.
class MapLayer : public engine::Node {
public:
    MapLayer()
        : Node(Placing::ORIGIN) {}

    // The cells under what the player is placing, coloured by whether it may stand there.
    struct Cells {
        common::Footprint footprint;
        std::vector<bool> free; // row by row
    };
    std::optional<Cells> cells;

    void sortChildren() override;

protected:
    void draw(engine::Canvas& canvas) override; // what lies flat, under all that stands
    void drawChildren(engine::Canvas& canvas, bool behind) override;

private:
    void drawCells(engine::Canvas& canvas, int opacity, bool withFree) const;

    struct Entry {
        int z;
        float depth;
        engine::NodePtr node;
    };
    std::vector<Entry> order_;
};

}
