/*
 * Reads, writes and deletes guestbook lines and follows up thefts in the steal log, all by taps on
 * the same window. A Guest starts from a plan with one friend and one stranger, to which each test
 * adds its own lines or thefts. The lines carry numbers, so a page can be checked as a short
 * string such as "9876", newest first. Friendships are changed through the window, or straight on
 * the server where the game is not to know of it.
 */
#include "Correspondent.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendCommands.h"
#include "game/model/pets/PetLists.h"

using namespace game;

namespace {

// These ids belong to the two entries under "others" in Guest's plan, in their order: Ann is the
// friend, the nameless one the stranger.
constexpr int FRIEND = 501, STRANGER = 502;

// A player with one friend. Of buttons that each row has, a script taps the top one.
struct Guest : Correspondent {
    // The text must be one or more members of a JSON object without the braces, as it is pasted in
    // after "others".
    explicit Guest(const std::string& members)
        : Correspondent(R"({"others": [{"link": "accept", "user": {"name": "Ann"}}, {}], )" + members + "}") {
    }

    void open() { run("menu guest", "wait 1"); }
    void openStealLog() {
        open();
        run("tap MainUI/stealcroplog_btn", "wait 1");
    }
    void tap(const std::string& button) { run("tap " + button, "wait 1"); }
    void agree() { tap("MessageBoxUI/FW_MessageBox_ok"); }
    bool hasFriend() { return use<FriendInfoListProxy>().isSocialFriend(FRIEND); }

    // The numbers of the lines on screen, from the top down.
    std::string lines() {
        const std::string screen = driver.dump();
        std::string numbers;
        // Skips the five characters of "line-" and takes the single character after them, so a
        // test can tell no more than nine lines apart.
        for (size_t at = 0; (at = screen.find("line-", at)) != screen.npos;) numbers += screen[at += 5];
        return numbers;
    }
};

// The plan member for "line-1", "line-2" .. by these writers.
std::string linesBy(const std::vector<int>& writers, const std::string& more = "") {
    std::string lines;
    for (int n = 0; const int writer : writers) {
        // The count goes up here, before it is written below, so the first line gets no comma and
        // is number 1. The extra members go inside each line's object, after its message.
        lines += n++ ? ", " : "";
        lines += R"({"writer": )" + std::to_string(writer) + R"(, "message": "line-)" + std::to_string(n) +
                 '"' + more + "}";
    }
    return R"("guestbook": [)" + lines + "]";
}

TEST(Guestbook, PagesBeginWithTheNewestAndWrapAround) {
    // Nine lines at four to a page make 9876, 5432 and 1. Going left from the first page wraps to
    // the third; going right twice leads over the first to the second.
    Guest play(linesBy(std::vector(9, STRANGER)));
    play.open();
    EXPECT_EQ(play.lines(), "9876");
    play.tap("MainUI/guest_leftPage_btn");
    EXPECT_TRUE(play.shows("3 / 3"));
    EXPECT_EQ(play.lines(), "1");
    play.tap("MainUI/guest_rightPage_btn");
    play.tap("MainUI/guest_rightPage_btn");
    EXPECT_EQ(play.lines(), "5432");

    play.tap("MainUI/stealcroplog_btn");
    EXPECT_TRUE(play.shows("1 / 1"));
    EXPECT_EQ(play.lines(), "");
    play.tap("MainUI/guestbook_btn");
    // The guestbook was left on its second page and opens on the first again.
    EXPECT_EQ(play.lines(), "9876");
    play.tap("MainUI/closeGuestbookBtn");
    EXPECT_FALSE(play.driver.sees("GuestbookSlots"));
}

TEST(Guestbook, AVisitorWritesOneLineADay) {
    Guest play(linesBy(std::vector(3, STRANGER), R"(, "owner": 501)"));
    play.visit(FRIEND);
    play.open();
    EXPECT_EQ(play.lines(), "321");
    EXPECT_TRUE(play.shows("1 / 1"));
    EXPECT_FALSE(play.driver.sees("MainUI/stealcroplog_btn"));
    EXPECT_FALSE(play.driver.sees("GuestbookSlots/friendSlot_delete_btn"));

    // The line that succeeds must come last, since after it the button for writing is gone until
    // the next day. Its signs +, = and & have to arrive unchanged.
    const std::pair<const char*, const char*> attempts[] = {
        {"", "TXT_CANNOT_SEND_GUESTMSG"}, {"あほ", "TXT_FAILED_1"}, {"line-4 1+1=2&3", "TXT_SEND_GUESTMSG"}};
    for (const auto& [text, outcome] : attempts) {
        play.run("tap MainUI/closeGuestbookBtn", "menu guest", "wait 1", "tap GuestbookSlots/edit");
        play.driver.type(text);
        play.tap("GuestbookSlots/guestbook_write_btn");
        EXPECT_TRUE(play.says(outcome)) << outcome;
        play.confirm();
    }
    EXPECT_TRUE(play.shows("line-4 1+1=2&3"));
    EXPECT_EQ(play.lines(), "432");
    play.tap("GuestbookSlots/guestbook_cannotWrite_btn");
    EXPECT_TRUE(play.says("ERROR_GUESTBOOK_WRITE"));
    play.confirm();
    play.run("clock 86400", "wait 3");
    EXPECT_TRUE(play.driver.sees("GuestbookSlots/guestbook_write_btn")) << "a new day";
    play.tap("MainUI/guest_rightPage_btn");
    EXPECT_EQ(play.lines(), "1");
}

TEST(Guestbook, DeletingAFriendsLineOffersToPartWithThemAndAllTheirLines) {
    Guest play(linesBy({STRANGER, FRIEND, FRIEND, FRIEND, STRANGER}));
    const auto deleteNewest = [&] {
        play.tap("GuestbookSlots/friendSlot_delete_btn");
        play.agree();
    };
    play.open();
    deleteNewest();
    EXPECT_EQ(play.lines(), "4321");
    deleteNewest();
    EXPECT_TRUE(play.says("TXT_GUESTBOOK_DELETE2"));
    play.tap("MessageBoxUI/FW_MessageBox_no");
    EXPECT_EQ(play.lines(), "321");
    EXPECT_TRUE(play.hasFriend());
    deleteNewest();
    play.agree();
    EXPECT_EQ(play.lines(), "1");
    EXPECT_FALSE(play.hasFriend());
}

TEST(Guestbook, LinesStayWhenTheServerRefusesToEndTheFriendship) {
    Guest play(linesBy({FRIEND}) + R"(, "stealLog": [{"writerUserId": 501}])");
    // The server ends the friendship here, so the game's own request to do so is refused. Only a
    // success may take the friend's lines away.
    play.ask(RemoveSocialFriendCmd(FRIEND)); // unknown to the game
    play.openStealLog();
    play.tap("GuestbookSlots/RemoveFriend_btn");
    play.agree();
    play.confirm();
    play.tap("MainUI/guestbook_btn");
    EXPECT_EQ(play.lines(), "1");
}

TEST(Guestbook, OnlyFriendsCanBeVisitedOrRemoved) {
    // The thief is the stranger and the writer is the friend, so the same two actions can be tried
    // on both.
    Guest play(linesBy({FRIEND}) + R"(, "stealLog": [{"writerUserId": 502}])");
    play.openStealLog();
    play.tap("GuestbookSlots/guestbook_write_btn");
    EXPECT_TRUE(play.says("TXT_CANNOT_VISIT_FRIEND"));
    play.confirm();
    play.tap("GuestbookSlots/RemoveFriend_btn");
    EXPECT_TRUE(play.says("TXT_CANNOT_REMOVE_FRIEND"));
    play.confirm();

    play.tap("MainUI/guestbook_btn");
    play.tap("GuestbookSlots/guestbook_visit_btn");
    play.until([&] { return play.mode() == InputModeProxy::DEFAULT; });
    EXPECT_EQ(play.use<CurrentFarmInfoProxy>()->userId, FRIEND);
}

TEST(StealLog, AFriendshipLastsWhileASheepOfEitherIsVisiting) {
    Guest play(R"("stealLog": [{"writerUserId": 501}])");
    const auto expectRefusal = [&](const char* text) {
        play.tap("GuestbookSlots/RemoveFriend_btn");
        play.agree();
        EXPECT_TRUE(play.says(text)) << text;
        play.confirm();
    };
    play.openStealLog();
    common::PetRecord mine = play.use<OwnerPetListProxy>().getList().front(), theirs = mine;
    // One sheep serves for both roles: theirs belongs to the friend, while mine still belongs to
    // the player but is staying with the friend.
    theirs.userId = mine.currentUserId = FRIEND;

    play.use<CurrentPetListProxy>().updateList({theirs});
    expectRefusal("CANNOT_REMOVE_FRIEND_PET_IN_MY_FARM");
    play.use<OwnerPetListProxy>().updateList({mine});
    expectRefusal("CANNOT_REMOVE_FRIEND_HAS_MY_PET");
    EXPECT_TRUE(play.hasFriend());
}

TEST(StealLog, TheFirstThingKnownOfATheftTellsIt) {
    // Each row leaves out what decided the one before. The first has all three members, and the
    // theft wins over the chase and the item; the second shows that the chase wins over the item.
    const std::pair<const char*, const char*> thefts[] = {
        {R"("isSteal": true, "isKick": true, "useItemId": 602)", "AnnさんのDollyに、つまみ食いされました。"},
        {R"("isKick": true, "useItemId": 604)", "AnnさんのDollyを追いはらいました。"},
        {R"("useItemId": 604)", "Annさんのひつじがこむぎをがぶり。"},
        {R"("useItemId": 601)", "にべったり。こむぎを食べるのも"},
        {R"("useItemId": -1)", "Annさんのひつじが、こむぎを食べに来ました。"},
    };
    for (const auto& [members, story] : thefts) {
        Guest play(R"("stealLog": [{"writerUserId": 501, "petName": "Dolly", "cropId": 102, )" +
                   std::string(members) + "}]");
        play.openStealLog();
        EXPECT_TRUE(play.shows(story)) << members;
    }
}

}
