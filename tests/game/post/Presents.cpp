/*
 * Sends presents through the popup: the first goes out with a message and the next is held back,
 * while one that the server has booked already is answered with a refusal.
 */
#include "Correspondent.h"

using namespace game;

namespace {

struct Giver : Correspondent {
    Giver() {
        visit(1);
        run("menu present", "wait 0.5");
    }
};

TEST(Presents, OneIsSentWithAMessageAndTheNextHasToWait) {
    Giver play;
    play.run("tap PresentPopupUI/presentList_btn1", "tap PresentPopupUI/presentWindow_exit_btn",
             "tap PresentPopupUI/presentList_btn3");
    EXPECT_TRUE(play.shows(" 3」"));
    play.run("tap PresentPopupUI/sendBtn_msg2", "wait 1");
    EXPECT_TRUE(play.says("TXT_SEND_PRESENT_SUCCESS"));
    EXPECT_FALSE(play.driver.sees("PresentPopupUI"));

    play.confirm();
    play.run("menu present", "wait 0.5");
    EXPECT_EQ(play.mode(), InputModeProxy::FRIEND_FARM_POPUP);
    EXPECT_FALSE(play.driver.sees("PresentPopupUI"));
}

TEST(Presents, OneThatTheServerRefusesIsNotCalledSent) {
    Giver play;
    // Goes straight to the server, past the game, so the list still offers this present and the
    // refusal comes as the answer to the tap below.
    play.ask(
        {"sendPresent.php", {{"userId", PLAYER}, {"targetUserId", 1}, {"presentId", 1}, {"message", "Hi"}}});
    play.run("tap PresentPopupUI/presentList_btn1", "tap PresentPopupUI/sendBtn_msg1", "wait 1");
    EXPECT_TRUE(play.shows("もうプレゼントを送りました"));
    EXPECT_EQ(play.mode(), InputModeProxy::DEFAULT);
}

}
