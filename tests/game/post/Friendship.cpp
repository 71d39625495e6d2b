/*
 * Checks the friendship popup in its two forms, the weekly countdown and the invitation rewards,
 * by opening it through its mediator and reading the screen.
 */
#include "Correspondent.h"
#include "game/features/post/FriendShipPopupUIMediaor.h"
#include "game/model/player/OwnerInfoProxy.h"

using namespace game;

namespace {

TEST(FriendshipRewards, TheWeekIsCountedDownInDaysAndHours) {
    Correspondent play;
    // 90003 seconds are one day, one hour and 3 seconds. After one second the hour is still whole;
    // after six, 89997 are left and the display drops to 0 hours.
    play.use<OwnerInfoProxy>().setFriendScore(*Answer::decode(R"({"remainTime": 90003})"));
    play.use<FriendShipPopupUIMediaor>().onFriendShipPopup();
    play.wait(1);
    EXPECT_TRUE(play.shows("1日 1時間"));
    play.wait(5);
    EXPECT_TRUE(play.shows("1日 0時間"));
    play.run("tap FriendShipPopupUI/friendship_ok_btn");
    EXPECT_FALSE(play.driver.sees("FriendShipPopupUI"));
}

TEST(FriendshipRewards, ReachedMilestonesAreMarkedAndTheButtonLeadsToTheInvitation) {
    Correspondent play(R"({"user": {"inviteJoinNum": 3}})");
    play.use<FriendShipPopupUIMediaor>().onInviteRewardPopup();
    play.wait(1);
    // Three friends have joined, which is enough for the mark numbered 2 but not for 3.
    EXPECT_TRUE(play.driver.sees("FriendShipPopupUI/fs_rewardInfo_icon2"));
    EXPECT_FALSE(play.driver.sees("FriendShipPopupUI/fs_rewardInfo_icon3"));
    play.run("tap FriendShipPopupUI/friendInvite_btn1", "wait 1");
    EXPECT_FALSE(play.driver.sees("FriendShipPopupUI"));
    EXPECT_TRUE(play.says("TWITTER_DEACTIVATED_USER")); // the invitation's answer to a guest
}

}
