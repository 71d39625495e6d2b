#pragma once
#include "common/records/Monster.h"
#include "common/records/MonsterClearInfo.h"
#include "common/records/Request.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

#include <set>

namespace game {

// What the wolf popup is opened with: a state, and the members that this state reads.
struct WolfNews {
    enum State {
        POPUP_STATE_CallSOS,     // to the owner
        POPUP_STATE_AcceptSOS,   // to a friend whom the owner has called
        POPUP_STATE_ArrivedFarm, // to a friend who has answered the call in time
        POPUP_STATE_LateFriend,  // to one who has come too late
        POPUP_STATE_SelectWeapon,
        POPUP_STATE_AttackMonster, // after a hit that the wolf has withstood
        POPUP_STATE_SuccessFriend, // after the hit that has driven it away
        POPUP_STATE_SuccessOwner,
        POPUP_STATE_FailOwner,
    };

    State state = POPUP_STATE_CallSOS;
    common::MonsterInstanceInfo monsterInstanceInfo = {};
    std::vector<common::ItemRecord> rewards = {};
    std::vector<common::Id> helpFriendsList = {};
    std::vector<common::MonsterPenalty> penaltyList = {};
    common::Id caller = {};
};

// The one popup that tells every step of a wolf's raid. MonsterTouchHandler answers the buttons that attack.
class KickWolfPopupMediator : public Popup<WolfNews> {
public:
    static constexpr Notice<> CALL_OFFERED{"KickWolfPopup/callOffered"}; // the owner has seen the wolf

    explicit KickWolfPopupMediator(Game& game);

    // The request by which the owner of the farm on screen has called the player, or null.
    const common::RequestInfo* callForHelp() const;

private:
    void onOpen() override;
    void onRefresh() override;
    void onTouchGoToSendRequestBtn();
    void hearCalls();
    void checkSOSFarmArrived();

    void showCaller() const;
    void showRemainTime(const common::MonsterInstanceInfo& wolf) const;
    void showRewards() const;
    void onMakeSuccessHelpFriendList(Cell& slot, const common::Id& userId) const;
    std::vector<std::string> penaltyLines() const;

    ListView<common::Id> helpers_;
    ListView<std::string> penalties_;
    std::set<std::pair<common::Id, std::string>> heardCalls_; // by sender and time
};

}
