#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// The arrow that bobs over the selected object. Over a pet it takes the place of the name, which the pet's
// card shows.
class FocusIcon : public Module {
public:
    using Module::Module;

    void addFocusIcon(engine::Node& node); // an arrow on another node is removed
    void removeFocusIcon();

private:
    std::weak_ptr<engine::Node> icon_;
    Token hiddenName_;
};

}
