#pragma once
#include "game/farm/FarmObject.h"
#include "game/lib/Module.h"

namespace game {

// Moves the camera to the selected object, marks it with a bobbing arrow, and makes it draggable in placement
// modes.
class FocusMediator : public Module {
public:
    explicit FocusMediator(Game& game);

    void lookAt(const engine::NodePtr& object); // without following it

private:
    void onSelected();
    void onDeselected();
    void follow(const engine::NodePtr& object);
    void pickUp(const engine::NodePtr& object) const;
};

}
