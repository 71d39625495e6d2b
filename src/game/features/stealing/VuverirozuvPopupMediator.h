#pragma once
#include "common/records/Request.h"
#include "game/model/pets/PetInstanceInfo.h"
#include "game/ui/Popup.h"

#include <set>

namespace game {

// What the thief popup is opened with: a state, and the member that this state reads.
struct ThiefCase {
    std::string state;
    PetRecord thiefSheep = {};            // in the FindThief states and AcceptReport
    common::RequestInfo requestInfo = {}; // in ReportComplete, CaughtUp and Reward
};

// The thief popup. A visitor reports a thief; the farm's owner allows its meal or kicks it; back at home, the
// reporter is rewarded and the thief's owner learns that it was caught.
class VuverirozuvPopupMediator : public Popup<ThiefCase> {
public:
    static constexpr const char* POPUP_STATE_FindThief = "VuverirozuvPopupFindThief";
    static constexpr const char* POPUP_STATE_FindThief_npcFarm_Allow =
        "VuverirozuvPopupFindThiefNpcFarmAllow";
    static constexpr const char* POPUP_STATE_FindThief_npcFarm_Kick = "VuverirozuvPopupFindThiefNpcFarmKick";
    static constexpr const char* POPUP_STATE_AcceptReport = "VuverirozuvPopupAcceptReport";
    static constexpr const char* POPUP_STATE_ReportComplete =
        "VuverirozuvPopupReportComplete"; // the player has kicked the reported thief
    static constexpr const char* POPUP_STATE_CaughtUp = "VuverirozuvPopupCaughtUp";
    static constexpr const char* POPUP_STATE_Reward = "VuverirozuvPopupReward";

    explicit VuverirozuvPopupMediator(Game& game);

    // On an NPC farm the thief's record says what will come of the report.
    void showOnNpcFarm(const PetRecord& thief);

private:
    void checkMyReportAndRequest();

    void onOpen() override;
    void onClose() override;
    void onRefresh() override;
    void showFriend(const common::Id& userId, const char* textKey) const;
    void showCaughtPet() const;
    void showReward() const;

    void onTouchSendReportThiefBtn();
    void onTouchSendReportAndAllowThiefInNpcFarmBtn();
    void onTouchSendReportAndKickThiefInNpcFarmBtn();
    void settleOnNpcFarm(const PetRecord& settled, common::PetStealState outcome);
    void onTouchAllowStealBtn();
    void onTouchAcceptReportBtn();
    void onTouchCloseCaughtPopup();
    void onTouchAcceptRewardBtn();
    void onCloseBtn() { close(); }

    std::set<std::pair<common::Id, std::string>> announced_; // requests whose popup is open or waits
};

}
