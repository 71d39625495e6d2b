#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// The one arrow that bobs over the selected object, for a pet in the place of its name, which its card tells.
class FocusIcon : public Module {
public:
    using Module::Module;

    void addFocusIcon(engine::Node& node); // it leaves the node where it was
    void removeFocusIcon();

private:
    std::weak_ptr<engine::Node> icon_;
    Token hiddenName_;
};

}
