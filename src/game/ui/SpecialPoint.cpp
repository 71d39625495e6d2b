/*
 * Turns shares of the visible screen into points: in a 1000 by 600 view starting at (-100, 0),
 * PT_CENTER_TOP is (400, 600).
 */
#include "game/ui/SpecialPoint.h"

#include "engine/Engine.h"

namespace game {

engine::Point SpecialPoint::getPoint(Place place) {
    const engine::Rect screen = engine::Engine::get().visible();
    return screen.origin + engine::Point{place.x * screen.size.width, place.y * screen.size.height};
}

engine::Point SpecialPoint::getPoint(Place place, const engine::Node& node) {
    return node.toLocal(getPoint(place));
}

}
