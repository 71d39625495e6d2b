#pragma once
#include "engine/Node.h"

namespace Lanholm {

// How the map is seen. The zoom layer's scale is the zoom, the position of the object layer within it pans
// the map, and the map stands in the object layer. The game moves both layers as it likes.
class Camera {
public:
    static constexpr float MIN_ZOOM = 0.3f, MAX_ZOOM = 1.5f; // for the player
    static constexpr engine::Point MIDDLE{240, 160};         // of the screen

    Camera();

    const engine::NodePtr zoomLayer, objectLayer, map;

    float zoom() const { return zoomLayer->scaleX(); }
    engine::Point onMap(engine::Point world) const { return map->toLocal(world); }
    void show(engine::Point onMap); // in the middle of the screen
    void showFarm(int size);        // all of it, with its houses just below the player's bars

    // By the player's fingers: the middle of the screen stays on the farm or near it.
    void pan(engine::Point way, int farmSize);
    void zoomAt(engine::Point world, float factor, int farmSize);

    void follow(const engine::NodePtr& object);
    void letGo() { followed_.reset(); }
    void letGo(const engine::Node& object);
    // Once a frame: keeps the followed object in the middle, and tells the game of a new zoom.
    void update();

private:
    void keepNear(int farmSize);

    std::weak_ptr<engine::Node> followed_;
    float toldZoom_;
};

}
