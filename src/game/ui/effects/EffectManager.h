#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <map>
#include <optional>

namespace game {

struct Wriggle {
    int times = 1;
    float pause = 0; // after each
    bool isPlaySound = true;
    bool isTouched = true;   // false: it only beckons, with a softer sound, as it goes on and on
    float scaleDuration = 1; // stretches the motion
    float scaleSrc = 1.1f, scaleDest = 0.9f;
    std::optional<float> rest = {}; // the scale at which it ends; unless said, that at which it begins
};

// Short effects on anything on the screen: fireworks, flowers, things that wriggle or tremble. Without a node
// nothing happens.
class EffectManager : public Module {
public:
    using Module::Module;
    using Done = std::function<void()>;

    // Fireworks and flowers play at four places of the design area, `times` times at each. The fireworks call
    // `done` for each place, the flowers only once.
    void fireBombEffect(const engine::NodePtr& node, int times = 2, Done done = {}) const;
    void flowerEffect(const engine::NodePtr& node, int times, Done done = {}) const;
    void trembleEffect(const engine::NodePtr& node, Done done = {}) const;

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
