#pragma once
#include "game/features/battle/RankingLists.h"
#include "game/hud/HudScreen.h"
#include "game/ui/ListView.h"

namespace game {

// The main panel of the charm battle: the player's standing and team, and one of the two rankings.
class CharmBattlePopupMediator : public HudScreen {
public:
    explicit CharmBattlePopupMediator(Game& game);

    // Fills all but the ranking; without effect while the panel is closed.
    void initCharmBattlePopup() const;
    // Draws the ranking again, as the player may have chosen another team: their own row shows it.
    void refreshRanking() { ranking_.refresh(); }

private:
    void enter() const;
    void onOpen() override { initTopRankList(); }
    void onRefresh() override { initCharmBattlePopup(); }

    void initTopRankList();
    void initFriendRankList();
    void loadRanking(const BaseLanholmApiCmd& command);
    std::vector<CharmRankingInfo> shownRows() const;
    void makeRankList(Cell& cell, const CharmRankingInfo& row) const;
    std::string portraitOf(const CharmRankingInfo& row) const;
    void drawSlot(int slot) const;

    bool topRankMode = true;
    ListView<CharmRankingInfo> ranking_;
};

}
