/*
 * Holds the text, size and place of each hint and the set of those showing. A request is passed on
 * as SELECTED only if the hint isn't in the set, where it stays until it is released.
 */
#include "game/hud/HintModeProxy.h"

#include "common/rules/Levels.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

namespace {

// In the order of Hint.
constexpr struct {
    const char* text;
    engine::Size size;
    engine::Point position;
} HINTS[] = {
    {"UF_COIN_DESC", {85, 68}, {50, -35}},
    {"UF_CASH_DESC", {85, 68}, {50, -35}},
    {"UF_EXP_DESC", {80, 65}, {35, -35}},
    {"UF_POPULATION_DESC", {85, 68}, {60, -35}},
};

}

void HintModeProxy::setHintTarget(const engine::NodePtr& parent, Hint hint) {
    if (showing_.insert(hint).second) send(SELECTED, parent, hint);
}

std::string HintModeProxy::getHintString(Hint hint) const {
    const std::string text = use<LocalizeManager>().getString(HINTS[hint].text);
    if (hint != UF_EXP_DESC) return text;
    const auto& owner = use<OwnerInfoProxy>();
    // A span of 0 means there is no next level to count towards.
    if (common::getLevelSpan(owner->level, use<EnvironmentData>().settings) == 0)
        return use<LocalizeManager>().getString("UF_EXP_DESC_LAST");
    // Experience is kept from the start of the level but shown as a total: if level 5 begins at
    // 1000 and 6 at 1500, 200 gained reads (1200/1500).
    const auto needed = [this](int level) { return common::getExp(level, use<EnvironmentData>().settings); };
    return text + "\n(" + std::to_string(needed(owner->level) + owner.getEXP()) + "/" +
           std::to_string(needed(owner->level + 1)) + ")";
}

engine::Size HintModeProxy::getHintViewSize(Hint hint) { return HINTS[hint].size; }
engine::Point HintModeProxy::getHintViewPos(Hint hint) { return HINTS[hint].position; }

}
