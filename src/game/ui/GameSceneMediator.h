#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// The one scene on which the whole game is drawn, and its layers from the farm up to the busy indicator.
// Each mediator adds its nodes to the layer for its purpose.
class GameSceneMediator : public Module {
public:
    explicit GameSceneMediator(Game& game);
    ~GameSceneMediator() override;

    // Sent once a run, when the first farm's record has come; its fields, decorations and sheep follow.
    static constexpr Notice<> INIT{"GameSceneMediatorMInit"};
    bool hasFarm() const { return initialised_; } // from INIT on
    // The window has another shape now: what is always on screen takes its new place.
    static constexpr Notice<> RESHAPED{"GameSceneMediator/reshaped"};
    // A touch has ended, wherever it was.
    static constexpr Notice<> TOUCHED{"GameSceneMediator/touched"};
    static constexpr Notice<> MAP_TOUCHED{"GameSceneMediator/mapTouched"}; // after it, if it was on the map

    const engine::NodePtr scene = newLayer("scene");
    const engine::NodePtr farmLayer = newLayer("farmLayer");
    const engine::NodePtr skyEffectLayer = newLayer("skyEffectLayer");
    const engine::NodePtr circleMenuLayer = newLayer("circleMenuLayer");
    const engine::NodePtr menuLayer = newLayer("menuLayer"); // the HUD, and windows that slide in beneath it
    const engine::NodePtr itemLayer = newLayer("itemLayer"); // things that fly to the counters
    const engine::NodePtr petListLayer = newLayer("petListLayer");
    const engine::NodePtr windowLayer = newLayer("windowLayer");
    const engine::NodePtr popupLayer = newLayer("popupLayer"); // the open popup of the queue
    const engine::NodePtr friendFarmLoadingScenenLayer = newLayer("friendFarmLoadingScenenLayer");
    const engine::NodePtr messageLayer = newLayer("messageLayer");
    const engine::NodePtr busyIndicatorLayer = newLayer("busyIndicatorLayer");

private:
    static engine::NodePtr newLayer(std::string id);
    void showItemLayer();
    void touched(const engine::Node* owner);

    bool initialised_ = false;
};

}
