#include "lanholm/farm/Camera.h"

#include "lanholm/FarmScriptProxy.h"
#include "lanholm/farm/MapObject.h"

namespace Lanholm {

using engine::Node;
using engine::Point;

namespace {

constexpr float FIRST_ZOOM = 0.85f; // a new farm fills the screen
constexpr float NEW_FARM = 10;      // tiles
constexpr float NAMES = 0.6f;       // a zoom at which the sheep's names are still easy to read
constexpr Point MAP{250, 250};      // in the object layer
constexpr float ROOFS = 1.6f;       // for each tile: room for the buildings above the ground
constexpr float WHOLE_FARM = 400;   // points of the screen, from its left to its right corner
constexpr float LAND = 8;           // tiles around the farm that the player can look at

// The map point to centre on for an object.
Point middleOf(const Node& object) {
    const auto* tiled = dynamic_cast<const TiledObject*>(&object);
    return tiled ? middle(tiled->footprint()) : object.position();
}

}

Camera::Camera()
    : zoomLayer(engine::make<Node>(Node::Placing::ORIGIN))
    , objectLayer(zoomLayer->add(engine::make<Node>(Node::Placing::ORIGIN)))
    , map(objectLayer->add(engine::make<Node>(Node::Placing::ORIGIN)))
    , farmZoom_(FIRST_ZOOM)
    , notifiedZoom_(FIRST_ZOOM) {
    zoomLayer->setScale(FIRST_ZOOM);
    map->setPosition(MAP);
}

void Camera::show(Point onMap) { objectLayer->setPosition(MIDDLE / zoom() - MAP - onMap); }

// A larger farm is seen from further away, unless the player has chosen a distance.
void Camera::showFarm(int size) {
    const float tiles = static_cast<float>(size);
    if (zoom() == farmZoom_) {
        farmZoom_ = notifiedZoom_ = std::clamp(FIRST_ZOOM * std::sqrt(NEW_FARM / tiles), NAMES, FIRST_ZOOM);
        zoomLayer->setScale(farmZoom_);
    }
    show(middleOfFarm(size) - MAP);
}

float Camera::zoomForAll(int farmSize) {
    return std::clamp(WHOLE_FARM / (static_cast<float>(farmSize) * TILE.width), MIN_ZOOM, FIRST_ZOOM);
}

Point Camera::middleOfFarm(int farmSize) {
    return MAP + Point{0, static_cast<float>(farmSize) * (ROOFS - TILE.height / 2)};
}

void Camera::pan(Point way, int farmSize) {
    objectLayer->setPosition(objectLayer->position() + way / zoom());
    keepNear(farmSize);
}

void Camera::zoomAt(Point world, float factor, int farmSize) {
    const Point before = onMap(world);
    zoomLayer->setScale(std::clamp(zoom() * factor, MIN_ZOOM, MAX_ZOOM));
    objectLayer->setPosition(objectLayer->position() + onMap(world) - before);
    keepNear(farmSize);
}

void Camera::keepNear(int farmSize) {
    const Point seen = onMap(MIDDLE);
    const float across = seen.x / TILE.width, down = -seen.y / TILE.height;
    const auto held = [&](float tile) {
        return std::clamp(tile, -LAND, static_cast<float>(farmSize) + LAND);
    };
    const Point near = mapPoint(held(down - across), held(down + across));
    objectLayer->setPosition(objectLayer->position() + seen - near);
}

void Camera::follow(const engine::NodePtr& object) {
    followed_ = object;
    if (object) show(middleOf(*object));
}

void Camera::letGo(const Node& object) {
    if (followed_.lock().get() == &object) followed_.reset();
}

void Camera::update() {
    // Following pauses while the object is reparented.
    const engine::NodePtr followed = followed_.lock();
    if (followed && followed->parent() && followed->parent()->parent() == map.get())
        show(middleOf(*followed));
    if (zoom() == notifiedZoom_) return;
    const bool nearer = zoom() > std::exchange(notifiedZoom_, zoom());
    FarmScriptProxy::shared().send(nearer ? FarmScriptProxy::APPLICATION_ZOOM_IN
                                          : FarmScriptProxy::APPLICATION_ZOOM_OUT);
}

}
