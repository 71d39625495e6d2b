/*
 * Visits the whole node tree from its root with a canvas that paints in software into a raster of
 * the area's size.
 */
#include "engine/snapshot.h"

#include "engine/Engine.h"
#include "engine/PaintedCanvas.h"
#include "engine/SoftwarePainter.h"

namespace engine {

Raster snapshot(const Rect& area) {
    const float scale = Engine::get().pixelsPerPoint();
    const auto pixels = [scale](float points) { return std::max(1, int(std::lround(points * scale))); };
    Raster picture(pixels(area.size.width), pixels(area.size.height));
    SoftwarePainter painter(picture);
    // World y points up and raster y down, so y is negated and the area's top becomes row 0.
    const Transform toPixels{
        scale, 0, 0, -scale, -std::round(area.left() * scale), std::round(area.top() * scale)};
    PaintedCanvas canvas(painter, toPixels, {0, 0, picture.width(), picture.height()});
    Engine::get().root().visit(canvas);
    return picture;
}

}
