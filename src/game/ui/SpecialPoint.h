#pragma once
#include "engine/Geometry.h"

namespace engine {
class Node;
}

namespace game {

// Corners, edges and the middle of what the player sees: a wide screen reaches beyond the design area.
namespace SpecialPoint {

struct Place {
    float x, y; // shares of the visible width and height
};
inline constexpr Place PT_LEFT_TOP{0, 1}, PT_CENTER_TOP{0.5f, 1}, PT_RIGHT_TOP{1, 1}, PT_LEFT_MIDDLE{0, 0.5f},
    PT_CENTER_MIDDLE{0.5f, 0.5f}, PT_RIGHT_MIDDLE{1, 0.5f}, PT_LEFT_BOTTOM{0, 0}, PT_CENTER_BOTTOM{0.5f, 0},
    PT_RIGHT_BOTTOM{1, 0};

engine::Point getPoint(Place place);                           // on the screen
engine::Point getPoint(Place place, const engine::Node& node); // in the node's own coordinates

}

}
