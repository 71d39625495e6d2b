/*
 * Looks up prices, odds, rewards and texts in the settings and adds no stored state. Levels and
 * ranking places count from 1 and go through entry, which gives 0 outside a table; texts go
 * through translated, which gives an empty string if the current language has none.
 */
#include "game/features/battle/CharmBattleTypeProxy.h"

#include "game/lib/Config.h"

#include <cmath>

namespace game {

namespace {

// Turns a place counted from 1 into an index: in a table of three, place 1 reads element 0 and
// place 3 element 2, while 0 and 4 give 0.
template <class Number> Number entry(const std::vector<Number>& table, int place) {
    return place >= 1 && place <= std::ssize(table) ? table[static_cast<std::size_t>(place) - 1] : 0;
}

}

CharmBattleTypeProxy::Skill CharmBattleTypeProxy::getCharmSkillInfo(const std::string& skill) const {
    const auto found = data().charmSkills.find(skill);
    if (found == data().charmSkills.end()) return {};
    return {translated(found->second.name), translated(found->second.description)};
}

int CharmBattleTypeProxy::getCharmUpgradeCost(int level) const {
    return entry(data().charmBattle.upgradeCost, level);
}

int CharmBattleTypeProxy::getCharmUpgradeCandy(int level) const {
    return entry(data().charmBattle.upgradeCandy, level);
}

// Rounded to hundredths, or 0.57 would read 56.99999.
double CharmBattleTypeProxy::getCharmUpgradeProbability(int level) const {
    // A stored 0.12346 becomes 1235 after rounding and is returned as 12.35.
    return std::round(entry(data().charmBattle.upgradeProbability, level) * 10000) / 100;
}

std::vector<CharmBattleTypeProxy::RankingTier> CharmBattleTypeProxy::getRankingTiers() const {
    std::vector<RankingTier> tiers;
    int place = 0;
    // The texts decide how many tiers there are; one without a matching reward is still listed,
    // with 0 candy.
    for (const common::Translations& text : data().rankingTexts)
        tiers.push_back({translated(text), entry(data().charmBattle.rankingReward, ++place)});
    return tiers;
}

std::string CharmBattleTypeProxy::translated(const common::Translations& texts) const {
    const auto found = texts.find(use<Config>().currentLanguage);
    return found == texts.end() ? "" : found->second;
}

}
