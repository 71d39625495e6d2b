/*
 * Plays the promotion tweet through the invitation window, and then the popup in which tweets are
 * written. The helpers drive the screen with script steps, and the tests read the outcome from the
 * nodes on screen, the letters in the owner's post box and the answers a callback receives.
 * Inviting needs a linked account, so link() comes before the first openInvite().
 */
#include "Tweeter.h"
#include "engine/EditBox.h"
#include "game/features/social/InviteFriendMediator.h"
#include "game/features/social/WriteTweetPopupMediator.h"
#include "game/model/player/OwnerPostBoxListProxy.h"

using namespace game;
using Outcome = WriteTweetPopupMediator::Outcome;

namespace {

// Stops right after the tap, because a guest gets a message box here and the window never comes.
void tapInvite(Tweeter& play) {
    play.run("farm", "menu friend", "wait 2", "tap FriendListUI/friendList_kakaofriend_btn");
}

void openInvite(Tweeter& play) {
    tapInvite(play);
    play.run("until InviteFriend", "wait 1");
}

void closeInvite(Tweeter& play) { play.run("tap InviteFriend/UF_KickWolf_CallSOS_closeBtn", "wait 1"); }

// Looks up all four icons by name. Tweeter::node throws for a missing one, so a tier that isn't
// reached has to be hidden, not removed.
int reachedTiers(Tweeter& play) {
    int reached = 0;
    for (int tier = 1; tier <= 4; ++tier)
        reached += play.node("fs_rewardInfo" + std::to_string(tier) + "_icon").visible();
    return reached;
}

// The tap on modify_btn has to come first, since it gives the box the focus that the next two
// lines rely on.
void edit(Tweeter& play, const std::string& text) {
    play.run("tap WriteTweetPopupUI/modify_btn");
    engine::EditBox::focused()->setText(text);
    engine::EditBox::focused()->endEditing();
}

}

TEST(Invite, EveryTenRetweetsOfThePromotionTweetPayOnce) {
    Tweeter play(R"({"level": 10, "user": {"externalId": "myfarm"}})");
    tapInvite(play);
    play.expectMessage("TWITTER_DEACTIVATED_USER");
    play.run("farm");
    play.link();
    const auto letters = [&play] { return int(play.use<OwnerPostBoxListProxy>().count()); };
    const int lettersBefore = letters();

    openInvite(play);
    play.run("tap InviteFriend/rt_do_btn", "wait 1", "tap WriteTweetPopupUI/upload_btn");
    play.expectMessage("TWITTER_TWEET_SUCCESS");
    play.run("tap InviteFriend/rt_do_btn");
    EXPECT_TRUE(play.textOf("social_tweet").ends_with("#Lanholm http://lanholm.localhost/myfarm"));
    play.run("tap social_close");
    closeInvite(play);
    EXPECT_TRUE(play.driver.sees("FriendListUI/friendList"));

    // Nine hours on the clock bring nine retweets without a call to setRetweets, one short of the
    // first tier.
    play.clock.advance(9 * 60 * 60);
    openInvite(play);
    EXPECT_EQ(play.textOf("fw_QVNL_invite_num_label"), "9人") << "they come by themselves";
    closeInvite(play);

    // A tier is reached at each ten retweets, up to four. The letters are counted from
    // lettersBefore and follow the highest count so far: 35 after 10 adds two at once, a fall to
    // 25 hides a tier but takes no letter back, and 41 adds just the fourth.
    const struct {
        int retweets, reached, paid;
    } OPENINGS[] = {{9, 0, 0}, {10, 1, 1}, {35, 3, 3}, {25, 2, 3}, {41, 4, 4}};
    for (const auto& [retweets, reached, paid] : OPENINGS) {
        play.twitter.setRetweets(retweets);
        openInvite(play);
        EXPECT_EQ(play.textOf("fw_QVNL_invite_num_label"), std::to_string(retweets) + "人");
        EXPECT_EQ(reachedTiers(play), reached) << retweets;
        closeInvite(play);
        play.login();
        EXPECT_EQ(letters() - lettersBefore, paid) << retweets;
    }

    // When the count can't be read, the last one stays and a new tweet is offered.
    play.run("farm", "menu friend", "wait 2", "network off", "tap FriendListUI/friendList_kakaofriend_btn",
             "until InviteFriend", "wait 1");
    play.expectMessage("TWITTER_FAIL_RTCOUNT_CHECK");
    // Four is what the last row, 41 retweets, had reached.
    EXPECT_EQ(reachedTiers(play), 4);
    play.run("tap InviteFriend/rt_do_btn", "until WriteTweetPopupUI");
}

TEST(TweetPopup, SendsTheTextAsItIsAtTheTapUpTo140Bytes) {
    Tweeter play;
    play.link();
    std::string sentId;
    play.use<WriteTweetPopupMediator>().show("old", "#tail", std::nullopt,
                                             [&](Outcome, const std::string& id) { sentId = id; });
    play.wait(2);
    // Each あ takes 3 bytes in UTF-8, so 45 of them are 135. With "!" and the 5 bytes of "#tail"
    // that makes 141, one too many; without the "!" it is exactly 140 and goes out.
    std::string text;
    for (int i = 0; i < 45; ++i) text += "あ";
    edit(play, text + "!");
    play.run("tap WriteTweetPopupUI/upload_btn");
    play.expectMessage("TWITTER_TEXT_LENGTH_TOO_LONG");
    EXPECT_EQ(play.textOf("remain"), "(141/140)");

    edit(play, text);
    play.run("tap WriteTweetPopupUI/upload_btn", "wait 2");
    play.twitter.showPage(Lanholm::LhTwitter::ADDRESS + sentId);
    EXPECT_EQ(play.textOf("social_tweet"), text + "#tail");
}

TEST(TweetPopup, AnswersItsCallerOnceHoweverItEnds) {
    Tweeter play;
    play.link();
    // In the last two rows the invitation window is opened first, so that closing it clears the
    // layer under the tweet popup while that is still waiting for its button.
    const struct {
        const char *button, *mediaId;
        bool queueClearsLayer;
        Outcome outcome;
    } ENDINGS[] = {
        {"close_btn", nullptr, false, Outcome::CANCELLED},
        {"upload_btn", "lost", false, Outcome::FAILED},
        {"close_btn", nullptr, true, Outcome::CANCELLED},
        {"upload_btn", nullptr, true, Outcome::SENT},
    };
    for (const auto& [button, mediaId, queueClearsLayer, outcome] : ENDINGS) {
        if (queueClearsLayer) play.use<InviteFriendMediator>().show();
        std::vector<Outcome> answers;
        play.use<WriteTweetPopupMediator>().show(
            "text", "", mediaId ? std::optional<std::string>(mediaId) : std::nullopt,
            [&](Outcome answer, const std::string&) { answers.push_back(answer); });
        play.wait(1);
        play.use<InviteFriendMediator>().close();
        play.run("wait 1", std::string("tap WriteTweetPopupUI/") + button, "wait 3");
        // Comparing the whole list catches a missing answer and a second one as well as a wrong
        // one.
        EXPECT_EQ(answers, std::vector{outcome});
    }
}
