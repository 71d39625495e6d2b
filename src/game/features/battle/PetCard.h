#pragma once
#include "common/Id.h"
#include "engine/Node.h"

#include <optional>

namespace game {

class Game;

// Fills a box with a battle pet: its breed's picture, its stars, its main charm and, if given, its charm
// level. What was in the box is removed.
void drawPetCard(Game& game, engine::Node& box, const common::Id& petTypeId, std::optional<int> level = {},
                 float levelFontSize = 8);

// Lays an invisible button over the whole box, until that is emptied again.
void addTapArea(engine::Node& box, std::function<void()> onTap);

}
