#pragma once
#include "game/farm/FarmObject.h"
#include "game/lib/Module.h"

namespace game {

// Turns the camera to what the player selects, marks it with a bobbing arrow, and lets it be dragged where
// things are placed.
class FocusMediator : public Module {
public:
    explicit FocusMediator(Game& game);

private:
    void onSelected();
    void onDeselected();
    void follow(const engine::NodePtr& object);
    void lookAt(const engine::NodePtr& object); // just once
    void pickUp(const engine::NodePtr& object) const;

    std::weak_ptr<engine::Node> icon_;
};

}
