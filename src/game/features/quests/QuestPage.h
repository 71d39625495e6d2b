#pragma once
#include "common/Token.h"
#include "common/records/types/Rows.h"
#include "engine/Node.h"

// What the quest window and the window of a finished quest are drawn with.
namespace game {

class Game;
class Layout;

inline constexpr const char* QUEST_LAYOUT = "QuestWindow";

// The id of a component of QUEST_LAYOUT, and of one in its goal row n, from 1.
inline std::string questPart(std::string_view name) { return "FW_QuestWinodw_" + std::string(name); }
inline std::string questPart(std::string_view name, int n) {
    return questPart(name) + '_' + std::to_string(n);
}

// Fills the reward counters: gold, experience, and a third: candy, bills, or a gift box for anything else.
void showRewardCounters(Game& game, Layout& page, const std::vector<common::PriceRow>& rewards);

// Shows or hides a button. One that shows wriggles every second.
void showBeckoning(Game& game, engine::Node& button, bool on);

// The music plays at a tenth of its volume while the token lives.
[[nodiscard]] common::Token lowerMusic();

}
