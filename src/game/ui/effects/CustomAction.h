#pragma once
#include "engine/Action.h"
#include "engine/Node.h"

namespace game {

class Game;

// Motions that many screens share.
namespace CustomAction {

// A window pops in, with its sound.
void runWindowOpenAction(Game& game, engine::Node& window);

// A curved way, never twice the same.
engine::Action getGainAction(engine::Point from, engine::Point to, float seconds);

// What the player has gained hops out of the farm, bounces, rests a moment and flies to its counter. Run it
// on the hidden sprite. `index` counts from 1: what was gained together comes one after the other. The goal
// is asked for when the sprite takes off, and counts as the sprite's own position does.
engine::Action getItemGetAction(Game& game, const engine::NodePtr& sprite,
                                std::function<engine::Point()> goal, int index,
                                std::function<void()> onLanded);

}

}
