#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <optional>

namespace game {

// Zooms the farm smoothly for cut scenes, and reports the visible area.
class ZoomLayerControl : public Module {
public:
    using Module::Module;
    using Done = std::function<void()>;

    // Zooms around the screen centre. A new zoom ends the running one and calls its `done`.
    void controlViewScale(float scale = 1, float seconds = 0.4f, Done done = {});
    // Pans no further than it takes to see this node on the map, with room around it.
    void reveal(const engine::Node& node);
    void showWholeFarm();
    // Puts the map where a running zoom leads.
    void settle();
    // The player's zoom and pan come back when the token is gone.
    [[nodiscard]] Token borrow();

    engine::NodePtr zoomLayer() const;   // its scale is the zoom
    engine::NodePtr panLayer() const;    // its position pans the map
    engine::Point getViewCenter() const; // in the farm's object layer
    float getViewScale() const;

private:
    struct View {
        float scale;
        engine::Point pan;
    };
    void moveTo(const View& view, float seconds, Done done);
    void stop();

    std::optional<View> target_; // where a running zoom leads
    Done done_;
};

}
