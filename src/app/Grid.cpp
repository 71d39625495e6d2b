/*
 * Tries every number of columns for the one that allows the largest cells, then centres the grid,
 * filling it from the top left.
 */
#include "app/Grid.h"

#include "engine/Engine.h"

namespace app {

Grid::Grid(size_t cells, engine::Size cell, float largestScale) {
    const engine::Rect area = engine::Engine::get().visible();
    // Rounds up: 7 cells in 3 columns need 3 rows.
    const auto rowsWith = [&](size_t columns) { return (cells + columns - 1) / columns; };
    for (size_t columns = 1; columns <= cells; ++columns) {
        const float wide = area.size.width / (cell.width * static_cast<float>(columns));
        const float high = area.size.height / (cell.height * static_cast<float>(rowsWith(columns)));
        const float scale = std::min({wide, high, largestScale});
        // On a tie the fewer columns stay, as when largestScale caps several. Without cells the
        // scale remains 0.
        if (scale > scale_) scale_ = scale, columns_ = columns;
    }
    pitch_ = cell * scale_;
    first_ = {area.center().x - pitch_.width * static_cast<float>(columns_ - 1) / 2,
              area.center().y + pitch_.height * static_cast<float>(rowsWith(columns_) - 1) / 2};
}

engine::Point Grid::middleOf(size_t cell) const {
    return {first_.x + pitch_.width * static_cast<float>(cell % columns_),
            first_.y - pitch_.height * static_cast<float>(cell / columns_)};
}

}
