// Two games on one server: this process plays Anna, and the program itself, over HTTP, plays Ben.
#include "Play.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/pets/PetLists.h"
#include "server/HttpListener.h"

#include <fstream>

using namespace game;
using common::FieldState;

namespace {

// Plans, theft records and pet keys in these tests repeat the two numbers as plain text, as in
// 1001_1_0 for user 1001, farm 1, pet 0, so a changed id has to be changed there too.
constexpr int ANNA = 1001, BEN = 1002;

// Field 0 needs help, and field 1 is worth stealing.
std::string planOf(const std::string& word) {
    // The word goes into the JSON unescaped, so it must not hold quotes or backslashes.
    return R"({"level": 9, "user": {"externalId": ")" + word +
           R"("}, "decos": [{"decoTypeId": 3, "x": 0, "y": 0}],
        "fields": [{"x": 7, "y": 3, "state": "withered", "cropTypeId": 104},
                   {"x": 3, "y": 7, "state": "beared", "cropTypeId": 112}],
        "pets": [{"adult": true, "passFeedComplete": 600}, {"adult": true}]})";
}

const std::vector<std::string> OPEN_WINDOW = {
    "menu friend", "wait 1", "tap FriendListUI/friendList_search_btn", "until SocialFriendWindow", "wait 1"};
// Fields 0 and 1 are the same in the plans of both players, so these steps work for Anna on Ben's
// farm and for Ben on hers.
const std::vector<std::string> HELP_AND_STEAL = {"wait 5",
                                                 "tap object field 0",
                                                 "wait 3",
                                                 "tap object field 1",
                                                 "wait 1",
                                                 "tap FriendFarmPopupUI/fwDqShopinst371",
                                                 "tap FriendFarmPopupUI/fwDqinst406",
                                                 "wait 2"};

struct TwoGames : testing::Test {
    TwoGames() {
        // The file has to exist before the first sitting of Ben, whose command line passes it as
        // --keys.
        anna.server.keys().save(anna.folder / "keys for ben");
        // Anna's own plan was handed over when `anna` was built. Ben's takes its place here,
        // before his program first connects.
        anna.server.setPlan(planOf("ben"));
    }

    using Script = std::initializer_list<std::vector<std::string>>;
    void annaPlays(Script script) {
        for (const auto& lines : script)
            for (const std::string& line : lines) anna.run(line);
    }
    // One sitting, from the start of the program to its end.
    void benPlays(Script script) {
        // The script is overwritten at each sitting, while --home stays the same folder, so he
        // comes back as the same player.
        const auto file = anna.folder / "ben.txt";
        std::ofstream out(file);
        for (const auto& lines : script)
            for (const std::string& line : lines) out << line << '\n';
        // Closing writes out what is still buffered; otherwise the other process could read a
        // script that is cut short.
        out.close();
        const std::string folder = anna.folder.string();
        // GAME_PROGRAM has to be a string literal, since it is joined to its neighbours at compile
        // time. The path of the keys is quoted for the shell because the file's name contains
        // spaces.
        const std::string command = "'" GAME_PROGRAM "' --headless --seed 1 --assets assets --server " +
                                    http.url() + " --home " + folder + "/ben --keys '" + folder +
                                    "/keys for ben' --script " + file.string();
        // The call blocks this thread until Ben's program has ended, so `http` must answer him
        // without its help, and Anna's game stands still meanwhile.
        ASSERT_EQ(std::system(command.c_str()), 0);
    }
    // A meal is over on the farm of one of the two, and Anna has the friends' window open.
    void befriendAndRob(const std::string& theft) {
        // This replaces the constructor's plan, so it must come before Ben's first sitting.
        // `theft` is one JSON object, without the brackets of the list.
        anna.server.setPlan(R"({"user": {"externalId": "ben"}, "others": [{"link": "accept", "userId": 1001}],
            "fields": [{"state": "beared", "cropTypeId": 112}], "pets": [{"adult": true}], "thefts": [)" +
                            theft + "]}");
        benPlays({{"farm"}});
        // Ben's farm was made after Anna's game had started, so she logs in again to load the
        // friendship and the theft.
        anna.login();
        annaPlays({{"farm", "wait 200"}, OPEN_WINDOW});
    }
    void expectSecondPartingToSucceed() {
        // The first round expects that he is still a friend and closes the box that says so; the
        // second expects that he is gone, and leaves no box to confirm.
        for (const bool isFriend : {true, false}) {
            annaPlays({{"tap SocialFriendWindow/flScrollList1#0/RemoveSocialFriend_Btn",
                        "tap MessageBoxUI/FW_MessageBox_ok", "wait 1"}});
            EXPECT_EQ(anna.use<FriendInfoListProxy>().isSocialFriend(BEN), isFriend);
            if (isFriend) anna.run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
        }
    }
    // The record belongs to the farm on screen: the same call reads Ben's field during a visit and
    // Anna's own after a login. The field must exist, as the pointer is not checked.
    const FieldRecord& field(int fieldId) { return *anna.use<CurrentFieldListProxy>().getField(fieldId); }

    // `http` refers to anna.server, so `anna` has to be declared first: it is then built before
    // the listener and destroyed after it.
    Play anna{planOf("anna")};
    server::HttpListener http{anna.server};
};

TEST_F(TwoGames, BefriendHelpAndRobEachOther) {
    benPlays({{"farm"}, OPEN_WINDOW, {"tap SocialFriendWindow/flScrollList3#-1/request", "wait 1"}});
    annaPlays({OPEN_WINDOW, {"tap SocialFriendWindow/flScrollList1#0/AcceptSocialFriend_Btn", "wait 1"}});
    ASSERT_TRUE(anna.use<FriendInfoListProxy>().isSocialFriend(BEN));

    // She stays on his farm while he comes to hers.
    annaPlays({{"tap SocialFriendWindow/flScrollList1#0/VisitFarm_btn"}, HELP_AND_STEAL});
    EXPECT_EQ(field(0).helpFriendUserId, ANNA);
    EXPECT_EQ(field(1).attachedUserId, ANNA);
    // On his own farm he first deals with the sheep that Anna left at field 1, then goes to hers
    // and does there what she did on his.
    benPlays({{"farm", "tap object field 1", "wait 1", "tap PetStateInfoPopupUI/fw_QVN_friend_pet_btn",
               "wait 2", "farm", "visit anna"},
              HELP_AND_STEAL});

    // Any answer tells her that he has kicked her sheep.
    anna.outside.runCmd({"getField.php", {{"userId", BEN}, {"farmId", 1}, {"fieldId", 0}}});
    anna.wait(1);
    EXPECT_EQ(field(1).state, FieldState::BEARED);
    EXPECT_EQ(anna.use<OwnerPetListProxy>().find({ANNA, 1, 0})->state, common::PetState::SCOLDED);

    // Until here the field list was that of Ben's farm; the login brings her own, where the same
    // two fields now carry his id.
    anna.login();
    EXPECT_EQ(field(0).helpFriendUserId, BEN);
    EXPECT_EQ(field(1).attachedUserId, BEN);
    EXPECT_EQ(anna.use<CurrentPetListProxy>().getNumberOfPetOfTargetUser(BEN), 1);
}

// Anna's first try to part from him brings the news.
TEST_F(TwoGames, ASheepThatBenSendsHomeHoldsTheFriendshipOnlyOnce) {
    // The owner is Anna, so it is her sheep that stands on Ben's field 0, and he taps it under the
    // key 1001_1_0.
    befriendAndRob(R"({"owner": 1001, "fieldId": 0})");
    benPlays({{"farm", "tap object pet 1001_1_0", "wait 1", "tap PetStateInfoPopupUI/fw_QVN_friend_pet_btn",
               "wait 2"}});
    expectSecondPartingToSucceed();
}

TEST_F(TwoGames, ASheepThatBenCallsHomeHoldsTheFriendshipOnlyOnce) {
    // Here Anna is the host: the sheep on her field 1 is Ben's, so he has to visit her and tap
    // 1002_1_0.
    befriendAndRob(R"({"host": 1001, "fieldId": 1})");
    benPlays({{"farm", "visit anna", "wait 5", "tap object pet 1002_1_0", "wait 2"}});
    expectSecondPartingToSucceed();
}

TEST_F(TwoGames, AnOpenWindowHearsOfARequest) {
    annaPlays({OPEN_WINDOW});
    benPlays({{"farm"}, OPEN_WINDOW, {"tap SocialFriendWindow/flScrollList3#-1/request", "wait 1"}});
    // What is asked for doesn't matter; the answer is the occasion to learn of the request. The
    // window stays open throughout, so the new row has to appear in it without a reopening.
    anna.outside.runCmd({"getField.php", {{"userId", ANNA}, {"farmId", 1}, {"fieldId", 0}}});
    annaPlays({{"wait 1", "tap SocialFriendWindow/flScrollList1#0/AcceptSocialFriend_Btn", "wait 1"}});
    EXPECT_TRUE(anna.use<FriendInfoListProxy>().isSocialFriend(BEN));
}

TEST_F(TwoGames, WhoeverHasAcceptedIsAmongTheFriendsWhenTheirPanelOpens) {
    benPlays({{"farm"}});
    annaPlays({OPEN_WINDOW, {"tap SocialFriendWindow/flScrollList3#-1/request", "wait 1", "farm"}});
    benPlays({{"farm"},
              OPEN_WINDOW,
              {"tap SocialFriendWindow/flScrollList1#-1/AcceptSocialFriend_Btn", "wait 1"}});
    // She has not logged in or sent a command of the test's own since he accepted, so opening the
    // panel itself must fetch the news.
    annaPlays({{"menu friend", "wait 1"}});
    EXPECT_TRUE(anna.use<FriendInfoListProxy>().isSocialFriend(BEN));
}

}
