#pragma once
#include "engine/Geometry.h"
#include "game/lib/Module.h"

namespace game {

// Zooms the farm smoothly for scenes, and tells what is seen of it.
class ZoomLayerControl : public Module {
public:
    using Module::Module;
    using Done = std::function<void()>;

    // The middle of the screen stays where it is. A new zoom ends the one under way, whose `done` comes then.
    void controlViewScale(float scale = 1, float seconds = 0.4f, Done done = {});

    engine::Point getViewCenter() const; // in the farm's object layer
    float getViewScale() const;

private:
    void finish();

    Done done_;
};

}
