#pragma once
#include "engine/Node.h"

#include <string>

namespace game {

// A burst of light, stars or sparks: copies of one animation around a point, each turned a little further.
//
//     BombEffect{.fileName = "effect/animation/pet/star_fly.pim", .position = {240, 150}, .objCount = 13}
//         .play(*popup.root());
struct BombEffect {
    std::string fileName;
    engine::Point position; // on the node it plays on
    float scale = 1;
    int objCount = 10;
    int zOrder = 0;

    // Each copy plays so many times and is gone.
    void play(engine::Node& base, int times = 1) const { playWithCallback(base, nullptr, times); }
    // Calls `done` once, when the last copy is gone.
    void playWithCallback(engine::Node& base, std::function<void()> done, int times = 1) const;
    // One burst at once and then one every so many seconds, until the node is gone.
    void playLoop(engine::Node& base, float interval = 3) const;
};

}
