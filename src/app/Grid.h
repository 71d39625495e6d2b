#pragma once
#include "engine/Geometry.h"

namespace app {

// Equal cells side by side in the middle of the screen, as large as it lets them be.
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
