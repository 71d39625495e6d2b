#pragma once
#include "engine/Node.h"

namespace Lanholm {

// The map camera. The zoom layer's scale is the zoom, the position of the object layer within it is the pan,
// and the map is a child of the object layer. The game may move both layers directly.
class Camera {
public:
    static constexpr float MIN_ZOOM = 0.3f, MAX_ZOOM = 1.5f; // for the player
    static constexpr engine::Point MIDDLE{240, 160};         // of the screen

    Camera();

    const engine::NodePtr zoomLayer, objectLayer, map;

    float zoom() const { return zoomLayer->scaleX(); }
    engine::Point onMap(engine::Point world) const { return map->toLocal(world); }
    void show(engine::Point onMap);                  // centres this point
    void showFarm(int size);                         // centres the farm with its roofs
    static float zoomForAll(int farmSize);           // at which a farm just fits on the screen
    static engine::Point middleOfFarm(int farmSize); // in the object layer, with its roofs

    // Player input: the screen centre is clamped to the farm's surroundings.
    void pan(engine::Point way, int farmSize);
    void zoomAt(engine::Point world, float factor, int farmSize);

    void follow(const engine::NodePtr& object);
    void letGo() { followed_.reset(); }
    void letGo(const engine::Node& object);
    // Once per frame: keeps the followed object centred, and notifies the game of zoom changes, but not of
    // `showFarm`'s.
    void update();

private:
    void keepNear(int farmSize);

    std::weak_ptr<engine::Node> followed_;
    float farmZoom_; // what `showFarm` chose last; a zoom that the player chose is kept
    float notifiedZoom_;
};

}
