/*
 * Follows a player's account as it is linked to Twitter, unlinked and moved between two farms. The
 * tests compare three places that have to agree: the login record saved on the device, the login
 * held by the Twitter object and what the proxies show after a restart. Beginner prepares the
 * harder case, in which the Twitter account already belongs to another farm than the one being
 * played.
 */
#include "Tweeter.h"
#include "game/features/social/TwitterCommands.h"
#include "game/loading/LoginRecord.h"
#include "game/model/friends/SnsProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "lanholm/Installation.h"
#include "lanholm/SecretFiles.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

#include <fstream>

using namespace game;

namespace {

// Reads the record from the stored file and not from the running game, so the tests see what the
// next start will find.
LoginData savedLogin(Play& play) {
    return common::fromText<LoginData>(play.app.secretFiles().read(LoginRecord::fileOf(play.app)).value());
}

void restart(Play& play) {
    play.app.restartGame("main");
    play.run("wait 1", "farm");
}

// A player who has begun anew in the same home. Their first farm is still linked.
struct Beginner : Tweeter {
    // The order matters: linking ties the first farm to the Twitter account, forgetting the record
    // makes the next start create a new player, and the empty plan has to be set before that
    // start.
    Beginner() {
        link();
        use<LoginRecord>().forget();
        server.setPlan("{}");
        restart(*this);
    }
};

}

TEST(TwitterLink, LinkAndUnlinkChangeOnlyTheGuestFlag) {
    Tweeter play;
    const LoginData before = savedLogin(play);
    play.run("menu option", "until OptionWindowUI", "wait 2", "tap OptionWindowUI/btn_login",
             "tap social_cancel");
    play.expectMessage("TWITTER_LOGIN_FAILED");
    play.run("tap OptionWindowUI/btn_login", "tap social_login", "until OptionWindowUI/btn_logout");
    EXPECT_FALSE(play.driver.sees("OptionWindowUI/btn_login"));
    // Compared as text, so a change to any field that is written to the record shows up, not just
    // one to the guest flag.
    EXPECT_EQ(common::toText(savedLogin(play)), common::toText(LoginData{before.uid, before.key, false}));

    // Neither the token nor the secret may stand in plain bytes in a file under the home folder,
    // whatever the file is called.
    for (const auto& file : std::filesystem::recursive_directory_iterator(play.options.engine.home)) {
        if (!file.is_regular_file()) continue;
        const std::string bytes = (std::ostringstream() << std::ifstream(file.path()).rdbuf()).str();
        for (const std::string& secret : {play.twitter.token(), play.twitter.secret()})
            EXPECT_EQ(bytes.find(secret), std::string::npos) << file;
    }

    restart(play);
    EXPECT_TRUE(play.twitter.isLogin());
    // The network goes off before the tap, so unlinking has to work on the device alone. The
    // record must then equal the one from before the link, guest flag included.
    play.run("menu option", "until OptionWindowUI", "wait 2", "network off", "tap OptionWindowUI/btn_logout");
    EXPECT_FALSE(play.twitter.isLogin());
    EXPECT_EQ(common::toText(savedLogin(play)), common::toText(before));
}

TEST(TwitterLink, ALoginLeftBehindByAFailedLinkEndsAtTheNextStart) {
    Tweeter play;
    // The network goes off between the two taps: the login at Twitter still succeeds, but the game
    // can't finish the link. That leaves a Twitter login beside a guest account until the restart
    // ends it.
    play.run("menu option", "until OptionWindowUI", "wait 2", "tap OptionWindowUI/btn_login", "network off",
             "tap social_login", "wait 2", "network on");
    EXPECT_TRUE(play.twitter.isLogin());
    restart(play);
    EXPECT_FALSE(play.twitter.isLogin());
    EXPECT_TRUE(play.use<SnsProxy>().guest);
}

TEST(TwitterLink, WhoBeganAnewMayMoveToTheFarmThatIsLinkedAlreadyAndBack) {
    Beginner play;
    const Id first = play.account.userId, second = savedLogin(play).uid;
    ASSERT_NE(first, second);
    play.logIn();
    // Declining has to undo the Twitter login too, and leave the second farm in the record.
    play.run("tap MessageBoxUI/FW_MessageBox_no", "wait 1", "farm");
    EXPECT_FALSE(play.twitter.isLogin());
    EXPECT_EQ(savedLogin(play).uid, second);

    // Each round logs out at its end, so the next logIn() meets the question again and the player
    // changes farms. The third entry shows that the way back can be taken too.
    for (const Id& farm : {first, second, first}) {
        play.logIn();
        play.run("tap MessageBoxUI/FW_MessageBox_ok", "wait 1", "farm");
        EXPECT_EQ(savedLogin(play).uid, farm);
        EXPECT_EQ(play.use<OwnerInfoProxy>()->userId, farm);
        EXPECT_FALSE(play.use<SnsProxy>().guest);
        // An empty list would let the loop over the pets pass without checking one.
        ASSERT_FALSE(play.use<OwnerPetListProxy>().getList().empty());
        for (const auto& pet : play.use<OwnerPetListProxy>().getList()) EXPECT_EQ(pet.userId, farm);
        play.run("menu option", "until OptionWindowUI", "wait 2", "tap OptionWindowUI/btn_logout", "wait 1",
                 "farm");
    }
}

TEST(TwitterLink, AnAnswerWithoutAKeyLeavesTheLoginRecordAlone) {
    Beginner play;
    const std::string before = common::toText(savedLogin(play));
    play.logIn();
    // Set after logIn(), so the question itself still comes from the real answers. Just the reply
    // to the confirmation is replaced, by one that says ok and names a user but has no key.
    play.app.network().answerBy(play.app.installation().getApiBaseURL(), [](const Lanholm::HttpRequest&) {
        return Lanholm::HttpAnswer{.body = R"({"state": "ok", "userId": 2})", .status = 200};
    });
    play.run("tap MessageBoxUI/FW_MessageBox_ok", "wait 1");
    play.expectMessage("TWITTER_LOGIN_FAILED");
    EXPECT_EQ(common::toText(savedLogin(play)), before);
}

TEST(TwitterLink, TheServerBelievesOnlyTheNetwork) {
    Tweeter play;
    play.link();
    // Each request mixes real values with one that doesn't fit: a wrong token, another account's
    // id with this player's token and secret, and a retweet count signed with the player's own
    // secret.
    const BaseLanholmApiCmd forgeries[] = {
        {"connectAccountByTwitterId.php",
         {{"twitterId", play.twitter.uid()}, {"token", "a"}, {"secret", play.twitter.secret()}}},
        {"registerTwitter.php",
         {{"userId", PLAYER},
          {"twitterId", "other"},
          {"token", play.twitter.token()},
          {"secret", play.twitter.secret()}}},
        {"reportRetweets.php",
         {{"twitterId", play.twitter.uid()}, {"count", 40}, {"signature", play.twitter.secret()}}},
    };
    for (const BaseLanholmApiCmd& forgery : forgeries) EXPECT_FALSE(play.ask(forgery).ok());
    // The claim of 40 retweets is answered with ok, yet brings no letter, because the player's
    // tweet has no such count.
    const Answer boast = play.ask(RewardRetweetCmd(play.twitter, 40));
    EXPECT_TRUE(boast.ok());
    EXPECT_TRUE(boast["updatedPostboxes"].empty());
}
