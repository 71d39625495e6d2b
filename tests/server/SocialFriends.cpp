/*
 * Follows friendships from both ends: what one player does changes the answers the other gets.
 * Such news travels with any answer, even with a refusal or one about something else, and is told
 * once. The tests therefore depend on who asks when, as each answer may use up the news that the
 * next line looks for. The rest are limits: how many requests fit in a day, who is recommended
 * first, and when a friendship can't end.
 */
#include "Player.h"
#include "common/Receipts.h"

namespace {

struct SocialFriends : ServerTest {
    // The verb is the first part of the endpoint's name, as in "requestSocialFriend.php".
    static json act(Player& who, const std::string& verb, const std::string& friendId) {
        return who.ask(verb + "SocialFriend.php", {{"userId", who.userId}, {"friendId", friendId}});
    }
    // Touching a pet has nothing to do with friends, so a friend in this answer is news that came
    // along.
    static json anyAnswer(Player& who) { return who.care("touchPet.php"); }
    // Gives the state of one friend, "removed" if they are in the list of the removed, or an empty
    // string if the answer doesn't mention them. The ids are numbers in the answer, hence dump()
    // for comparing them with text.
    static std::string stateIn(const json& answer, const std::string& friendId) {
        for (const json& record : answer.value("updatedSocialFriends", json::array()))
            if (record["friendId"].dump() == friendId) return record["state"];
        for (const json& record : answer.value("removedSocialFriends", json::array()))
            if (record["friendId"].dump() == friendId) return "removed";
        return "";
    }

    Player other{server};
};

TEST_F(SocialFriends, EachSideLearnsOnceWhatTheOtherDid) {
    player.begin("{}");
    other.begin("{}");
    EXPECT_EQ(stateIn(act(player, "request", other.userId), other.userId), "request_send");
    // Whoever has sent a request can't accept it in the other's name.
    EXPECT_EQ(errorOf(act(player, "accept", other.userId)), "unexpected user social friend state");

    EXPECT_EQ(stateIn(other.get("levelUp.php", {{"userId", other.userId}}), player.userId), "request_recv");
    EXPECT_EQ(stateIn(anyAnswer(other), player.userId), "");

    EXPECT_EQ(stateIn(act(other, "accept", player.userId), player.userId), "accept");
    // The login tells of the friendship, and so it counts as heard: the next answer keeps silent.
    EXPECT_EQ(stateIn(player.login(), other.userId), "accept");
    EXPECT_EQ(stateIn(anyAnswer(player), other.userId), "");

    other.get("updateSocialFriendOn.php", {{"userId", other.userId}, {"socialFriendOn", "0"}});
    json wrong = player.ask("useCoupon.php", {{"userId", player.userId}, {"couponNo", "NOBODYS"}});
    // The coupon is wrong, but its refusal still carries the news that the other has turned
    // friendships off.
    EXPECT_EQ(stateIn(wrong["reloadInfo"], other.userId), "removed") << wrong;
    EXPECT_EQ(errorOf(act(player, "request", other.userId)), "target social friend not found");
}

TEST_F(SocialFriends, ARequestThatComesDuringAVideoIsNotHandedToTheVideoService) {
    using common::Receipt;
    player.begin("{}");
    other.begin("{}");
    player.get("generateAdKey.php", {{"userId", player.userId}});
    act(other, "request", player.userId);
    // Signed in the role of the video service, for this player and this view.
    const Receipt view =
        Receipt::sign(server.keys(), Receipt::VIDEO_SERVICE, common::viewText(player.userId, "a"));
    // Sent by a Player that never logged in, as the service would send it. The answer goes to the
    // service, so it must leave the news of the request for the player's next one.
    Player(server).get("reportAdView.php",
                       {{"userId", player.userId}, {"viewId", "a"}, {"signature", view.signature}});
    EXPECT_EQ(stateIn(anyAnswer(player), other.userId), "request_recv");
}

TEST_F(SocialFriends, TenRequestsADay) {
    // Eleven neighbours, who get the ids 501 to 511. Ten requests use up the day, the eleventh is
    // refused, and a day later the same one goes through.
    json plan = {{"others", std::vector(11, json::object())}};
    player.begin(plan.dump());
    for (int id = 501; id <= 510; ++id)
        EXPECT_EQ(errorOf(act(player, "request", std::to_string(id))), "none");
    const json refused = act(player, "request", "511");
    EXPECT_EQ(errorOf(refused), "too many friend requests");
    EXPECT_FALSE(refused.contains("reloadInfo")) << "they stay among the recommended";
    clock.advance(86400);
    EXPECT_EQ(errorOf(act(player, "request", "511")), "none");
}

TEST_F(SocialFriends, PeopleAreRecommendedBeforeTheNeighbours) {
    player.begin(R"({"level": 3})");
    other.begin(R"({"level": 30})");
    const json all = player.get("getRecmSocialFriendList.php", {{"userId", player.userId}});
    ASSERT_EQ(all["updatedSocialFriends"].size(), 10u);
    // A level of 30 is far from the player's 3, and still the other person comes first among the
    // ten.
    EXPECT_EQ(all["updatedSocialFriends"][0]["friendId"].dump(), other.userId);
}

TEST_F(SocialFriends, NoFriendshipEndsWhileASheepIsVisiting) {
    player.begin(
        R"({"pets": [{}, {"currentUserId": 501}], "others": [{"link": "accept"}, {"link": "accept"}]})");
    // The second sheep is with neighbour 501. Turning friendships off would end this one as well,
    // so both ways are barred, while 502, who has no visitor, can go.
    EXPECT_EQ(errorOf(act(player, "remove", "501")), "pet is visiting");
    EXPECT_EQ(
        errorOf(player.ask("updateSocialFriendOn.php", {{"userId", player.userId}, {"socialFriendOn", "0"}})),
        "pet is visiting");
    EXPECT_EQ(stateIn(act(player, "remove", "502"), "502"), "removed");
    EXPECT_EQ(errorOf(act(player, "remove", "502")), "no longer friends");
}

}
