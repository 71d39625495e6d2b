/*
 * Lays out frames of one or more animations in a grid, each with its frame number. The first pass
 * creates a figure for each cell, stops it at its frame and finds the largest box; only then can
 * the grid choose a scale, and the second pass places the figures and numbers under the root.
 */
#include "app/PimSheet.h"

#include "app/Grid.h"
#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "lanholm/pim/PimObject.h"

namespace app {

using engine::Point;
using engine::Rect;
using engine::Size;
using Lanholm::PimObject;

namespace {

constexpr int CELLS = 48;
constexpr float LARGEST = 3; // times a figure's natural size

// Returns a new figure at each call, because each cell holds its own at a different frame. An
// empty skin leaves it undressed.
std::shared_ptr<PimObject> dressed(const std::string& animation, const std::string& skin) {
    const auto figure = PimObject::create(animation);
    if (!skin.empty()) figure->addOverridePimFileContent(Lanholm::PimFileContent::create(skin));
    return figure;
}

Rect boxOf(const PimObject& figure) {
    const auto [origin, size] = figure.getBoundary();
    // The boundary's y axis points the other way, so the box is flipped: an origin at y -40 with
    // height 50 becomes a box from -10 to 40.
    return {{origin.x, -origin.y - size.height}, size};
}

class Grass : public engine::Node {
protected:
    void draw(engine::Canvas& canvas) override { canvas.fill(canvas.visibleBox(), {151, 214, 96}); }
};

}

void showPimSheet(engine::Node& root, const std::vector<std::string>& animations,
                  const std::vector<std::string>& skins) {
    root.add(engine::make<Grass>());
    std::vector<std::shared_ptr<PimObject>> cells;
    // Having no skins counts as one kind for each animation.
    const int kinds = static_cast<int>(animations.size() * std::max<size_t>(skins.size(), 1));
    Size cell;
    for (const std::string& animation : animations) {
        for (const std::string& skin : skins.empty() ? std::vector<std::string>{""} : skins) {
            const int frames = dressed(animation, skin)->frames();
            // With more than 48 kinds the division gives 0, which is raised to 1. The clamp needs
            // at least one frame.
            const int shown = std::clamp(CELLS / kinds, 1, frames);
            for (int i = 0; i < shown; ++i) {
                const auto figure = dressed(animation, skin);
                // Spreads the picks evenly: 48 out of 100 frames are 0, 2, 4 and so on up to 97.
                figure->gotoAndStop(i * frames / shown);
                const Size size = boxOf(*figure).size;
                cell = {std::max(cell.width, size.width), std::max(cell.height, size.height)};
                cells.push_back(figure);
            }
        }
    }
    cell = {cell.width + 2, cell.height + 2};
    const Grid grid(cells.size(), cell, LARGEST);
    const float scale = grid.scale();
    for (size_t i = 0; i < cells.size(); ++i) {
        const Point middle = grid.middleOf(i);
        // A figure's origin needn't be in its middle, so the scaled offset of its box is taken off
        // to centre it in the cell.
        root.add(cells[i])->setPosition(middle - boxOf(*cells[i]).center() * scale);
        cells[i]->setScale(scale);
        const auto number =
            engine::make<engine::Label>(std::to_string(cells[i]->getCurrentFrame()), engine::Font{.size = 5});
        // Near the lower left corner of the cell.
        root.add(number)->setPosition(middle -
                                      Point{cell.width * scale / 2 - 5, cell.height * scale / 2 - 4});
    }
}

}
