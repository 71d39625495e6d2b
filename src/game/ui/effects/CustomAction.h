#pragma once
#include "engine/Action.h"
#include "engine/Node.h"

namespace game {

class Game;

// Actions that many screens share.
namespace CustomAction {

// A window pops in, with its sound.
void runWindowOpenAction(Game& game, engine::Node& window);
// The same, shorter and stiffer: that window may open three times in a row.
void charmBattlePetSelectWindowAction(Game& game, engine::Node& window);

// A randomly curved path.
engine::Action getGainAction(engine::Point from, engine::Point to, float seconds);

// What the player has gained hops out of the farm, bounces, rests a moment and flies to its counter. Run it
// on the hidden sprite. `index` counts from 1: what was gained together comes one after the other. `goal`
// is called when the sprite comes to rest, and is in the coordinates of the sprite's parent.
engine::Action getItemGetAction(Game& game, const engine::NodePtr& sprite,
                                std::function<engine::Point()> goal, int index,
                                std::function<void()> onLanded);

}

}
