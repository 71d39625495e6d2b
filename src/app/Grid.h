#pragma once
#include "engine/Geometry.h"

namespace app {

// A centred grid of equal cells, as large as the screen allows.
class Grid {
public:
    Grid(size_t cells, engine::Size cell, float largestScale);

    float scale() const { return scale_; }
    engine::Point middleOf(size_t cell) const;

private:
    size_t columns_ = 1;
    float scale_ = 0;
    engine::Size pitch_;
    engine::Point first_; // the middle of the first cell
};

}
