#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <map>

namespace game {

struct Wriggle {
    int times = 1;
    float pause = 0; // after each
    bool isPlaySound = true;
};

// Short effects on anything on the screen: fireworks, flowers, and things that wriggle. Without a
// node there is none.
class EffectManager : public Module {
public:
    using Module::Module;
    using Done = std::function<void()>;

    // Both come four times, at places of the design area.
    void fireBombEffect(const engine::NodePtr& node, int times = 2) const;
    void flowerEffect(const engine::NodePtr& node, int times) const;

    // `done` is called once at the end, unless the node is gone by then.
    void wriggleEffect(const engine::NodePtr& node, const Wriggle& wriggle = {}, Done done = {});

private:
    struct Wriggling {
        int running = 0;
        float restX = 1, restY = 1; // the scale to which the node returns
    };
    std::map<std::weak_ptr<engine::Node>, Wriggling, std::owner_less<>> wriggling_;
};

}
