/*
 * Orders the map's objects from back to front and draws them in three steps: flat things and the
 * placement cells first, then the children themselves, then the taken cells once more. Soil and
 * floor are drawn by the layer on behalf of its children, so that no standing object ends up
 * beneath them.
 */
#include "lanholm/farm/MapLayer.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "lanholm/farm/FarmDeco.h"

namespace Lanholm {

// The opacity of cells that would hide what is being placed.
static constexpr int OVER_FLAT = 120, OVER_FIGURE = 220;

void MapLayer::sortChildren() {
    auto& children = childrenToSort();
    const auto behind = [](const Entry& a, const Entry& b) {
        // A lower z comes first; within one z, the greater depth does, as that lies higher on the
        // screen and so further back.
        return a.z != b.z ? a.z < b.z : a.depth > b.depth;
    };
    order_.clear();
    for (const engine::NodePtr& child : children) {
        const auto* object = dynamic_cast<const MapObject*>(child.get());
        order_.push_back({child->z(), object ? object->depth() : child->position().y, child});
    }
    // Sorts only when something is out of order. The sort is stable, so that objects of equal
    // depth do not swap places and flicker.
    if (!std::is_sorted(order_.begin(), order_.end(), behind)) {
        std::stable_sort(order_.begin(), order_.end(), behind);
        std::transform(order_.begin(), order_.end(), children.begin(),
                       [](Entry& e) { return std::move(e.node); });
    }
    // When nothing was sorted, the entries still share ownership of the children; clearing
    // releases them but keeps the memory for the next call.
    order_.clear();
}

void MapLayer::draw(engine::Canvas& canvas) {
    bool isFlat = false;
    for (const engine::NodePtr& child : children()) {
        const auto* field = dynamic_cast<const FarmField*>(child.get());
        const auto* deco = dynamic_cast<const FarmDeco*>(child.get());
        if (!child->visible() || !(field || (deco && deco->layer == common::Layer::FLOOR))) continue;
        // The child is not drawing itself here, so its place and opacity are applied by hand.
        const engine::Canvas::Scope place(canvas, child->toParent(), std::clamp(child->opacity(), 0, 255));
        field ? field->drawSoil(canvas) : deco->drawFigure(canvas);
        isFlat = true;
    }
    drawCells(canvas, isFlat ? OVER_FLAT : 255, true);
}

// The taken cells are drawn once more on top, as a house that is being placed would hide them.
void MapLayer::drawChildren(engine::Canvas& canvas, bool behind) {
    Node::drawChildren(canvas, behind);
    if (!behind) drawCells(canvas, OVER_FIGURE, false);
}

void MapLayer::drawCells(engine::Canvas& canvas, int opacity, bool withFree) const {
    if (!cells) return;
    const engine::Canvas::Scope faint(canvas, {}, opacity);
    const auto& [f, free] = *cells;
    for (int y = 0; y < f.sizeY; ++y) {
        for (int x = 0; x < f.sizeX; ++x) {
            // The flags lie row by row: in a footprint 3 wide, x = 1, y = 2 is number 7.
            const bool allowed = free[static_cast<size_t>(y * f.sizeX + x)];
            if (allowed && !withFree) continue;
            const engine::PicturePtr cell = engine::pictures().get(allowed ? "farm/cell_ok" : "farm/cell_no");
            const engine::Point corner = mapPoint(static_cast<float>(f.x + x), static_cast<float>(f.y + y));
            // Puts the middle of the picture's upper edge on the tile's top corner.
            canvas.draw(*cell, corner - engine::Point{cell->size().width / 2, cell->size().height});
        }
    }
}

}
