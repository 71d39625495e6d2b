#pragma once
#include "common/records/types/Rows.h"
#include "game/model/TypeInfoProxy.h"

namespace game {

// The settings of charm training and battles, with texts in the language of the run.
class CharmBattleTypeProxy : public TypeInfoProxy {
public:
    using TypeInfoProxy::TypeInfoProxy;

    struct Skill {
        std::string name, description;
    };
    Skill getCharmSkillInfo(const std::string& skill) const; // empty texts for an unknown one

    // The price and the luck of training a pet of this charm level; 0 beyond the table.
    int getCharmUpgradeCost(int level) const;           // gold
    int getCharmUpgradeCandy(int level) const;          // for a retry
    double getCharmUpgradeProbability(int level) const; // percent

    const std::vector<common::PriceRow>& getBattleRewardWin() const { return data().charmBattle.rewardWin; }
    const std::vector<common::PriceRow>& getBattleRewardLose() const { return data().charmBattle.rewardLose; }

    struct RankingTier {
        std::string text;
        int candy;
    };
    std::vector<RankingTier> getRankingTiers() const; // the best first

private:
    std::string translated(const common::Translations& texts) const;
};

}
