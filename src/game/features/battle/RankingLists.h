#pragma once
#include "common/records/CharmBattle.h"
#include "game/lib/Module.h"

namespace game {

using common::CharmRankingInfo;

// The top ranking, in the server's order: the best first.
class RankingInfoListProxy : public Module {
public:
    using Module::Module;

    // Takes the rows as the server sends them, names and pictures encrypted.
    virtual void update(std::vector<CharmRankingInfo> rows);
    const std::vector<CharmRankingInfo>& getInfoList() const { return rows_; }
    int getCount() const { return static_cast<int>(rows_.size()); }

private:
    std::vector<CharmRankingInfo> rows_;
};

// The player and their friends, the highest score first.
class FriendRankInfoListProxy : public RankingInfoListProxy {
public:
    using RankingInfoListProxy::RankingInfoListProxy;

    void update(std::vector<CharmRankingInfo> rows) override;
};

}
