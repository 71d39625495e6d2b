#pragma once
#include "game/farm/FarmObject.h"
#include "game/lib/Module.h"

namespace game {

// A long press selects a field or decoration, and on the player's own farm begins the edit mode.
class LongPress : public Module {
public:
    using Module::Module;

    // Watches the node that now stands for the object on the map; a new node needs another call.
    void watch(const FarmObjectKey& object, std::function<bool()> reacts);

private:
    void begin(const FarmObjectKey& object, engine::Point onMap);
    void select(const FarmObjectKey& object) const;
    void cancel() const;

    std::weak_ptr<engine::Node> ring_; // closes round the finger
};

}
