/*
 * Shows a popup with two pages: the time left for the weekly reward, or the milestones reached by
 * inviting friends. The parameter given when it is shown picks the page; opening sets the matching
 * layout state and fills it, and a refresh fills the same page again.
 */
#include "game/features/post/FriendShipPopupUIMediaor.h"

#include "game/features/social/InviteFriendMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Mediator = FriendShipPopupUIMediaor;

constexpr const char *LAYOUT = "FriendShipPopupUI", *WEEKLY = "rewardWindow", *INVITE = "inviteRewardWindow";
// The position in this list gives the number of the icon, so a further milestone also needs a
// further icon in the layout.
constexpr int MILESTONES[] = {1, 3, 6, 10}; // invited friends
constexpr int HOUR = 60 * 60, DAY = 24 * HOUR;

}

FriendShipPopupUIMediaor::FriendShipPopupUIMediaor(Game& game)
    : Popup(game, {.layout = LAYOUT, .frame = "friendship_Board", .popsButtons = true}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, WEEKLY, "friendship_ok_btn", TOUCH_END, &Mediator::close},
        {LAYOUT, INVITE, "friendInvite_btn1", TOUCH_END, &Mediator::onTouchInvite},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void FriendShipPopupUIMediaor::onOpen() {
    layout().setState(param() == FriendShipPage::WEEKLY_REWARD ? WEEKLY : INVITE);
    onRefresh();
}

void FriendShipPopupUIMediaor::onRefresh() {
    param() == FriendShipPage::WEEKLY_REWARD ? updateWeeklyTime() : updateInviteWindow();
}

void FriendShipPopupUIMediaor::updateWeeklyTime() const {
    const auto& texts = use<LocalizeManager>();
    // A time that has run out counts as 0. Minutes are dropped: 100000 s is 1 day and 13600 s,
    // shown as 1 day and 3 hours.
    const int left = std::max(0, use<OwnerInfoProxy>().getFriendScoreRemainTime());
    const std::string time = std::to_string(left / DAY) + texts.getString("TXT_DAY") + " " +
                             std::to_string(left % DAY / HOUR) + texts.getString("TXT_HOUR");
    layout().setText("fs_rewardTime_txt", texts.getString("PET_STATUS_REMAIN_TIME", time));
}

void FriendShipPopupUIMediaor::updateInviteWindow() const {
    const auto& texts = use<LocalizeManager>();
    const int invited = use<OwnerInfoProxy>()->inviteJoinNum;
    // With 4 friends invited, icons 1 and 2 are shown, while 3 and 4 are hidden.
    for (int mark = 1; const int milestone : MILESTONES)
        layout().setVisible("fs_rewardInfo_icon" + std::to_string(mark++), invited >= milestone);
    layout().setText("inviteNum_label", texts.getString("TXT_INVITEFRIEND_NUM", invited));
    layout().setText("rewardInfo_label1", texts.getString("TXT_INVITEFRIEND_MSG1"));
    layout().setText("rewardInfo_label2", texts.getString("TXT_INVITEFRIEND_MSG2"));
}

void FriendShipPopupUIMediaor::onTouchInvite() {
    close();
    use<InviteFriendMediator>().onTouchInviteFriendBtn();
}

}
