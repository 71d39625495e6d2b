// What changes while a screen is open shows there as on one that is opened afresh.
#include "Play.h"
#include "engine/Touch.h"

namespace {

using Lines = std::vector<std::string>;

// BAKE starts on the screen that CRAFTS opens and can't be played without it. It ends on the farm,
// so the screen has to be opened again afterwards.
const Lines CRAFTS = {"menu make", "wait 1", "tap MainUI/combination_craft_btn", "wait 1"},
            BAKE = {"tap InventorySlotUI/invenSlotBtn",
                    "wait 1",
                    "tap CombinationPopup/FW_combination_btn",
                    "wait 1",
                    "tap MessageBoxUI/FW_MessageBox_confirm",
                    "wait 1",
                    "tap MessageBoxUI/FW_MessageBox_confirm",
                    "wait 1",
                    "farm"};

const struct {
    const char* name;
    std::string plan;
    // open leads to the screen under test; before is played ahead of it and is empty in cases that
    // need no preparation.
    Lines open, before = {};
} CASES[] = {
    {"a hungry sheep in the diary",
     R"({"pets": [{"adult": true, "woolGrowingTime": 7200, "lastAddedWoolGrowingTime": 7200}]})",
     {"link ui://diary", "wait 1"}},
    {"bread in the list of crafts", "tests/plans/masters.json", CRAFTS, BAKE},
    {"the age of a line in the guestbook",
     R"({"others": [{}], "guestbook": [{"writer": 1, "message": "Hello", "age": 300}]})",
     {"menu guest", "wait 1"}},
};

// In any order: what covers what depends on which was opened first.
std::multiset<std::string> seenIn(Play& play) {
    std::istringstream dump(play.driver.dump());
    // A multiset, so that a line which appears twice and later once still makes a difference.
    std::multiset<std::string> lines;
    for (std::string line; std::getline(dump, line);) lines.insert(line);
    return lines;
}

void follow(Play& play, const Lines& lines) {
    for (const std::string& line : lines) play.run(line);
}

}

TEST(OpenScreens, ShowWhatFreshOnesWould) {
    for (const auto& [name, plan, open, before] : CASES) {
        SCOPED_TRACE(name);
        Play play(plan);
        // The steps in before start on the opened screen, so it is opened once for them and once
        // more for the comparison.
        if (!before.empty()) follow(play, open);
        follow(play, before);
        follow(play, open);
        const auto first = seenIn(play);
        play.run("clock 90000", "wait 3");
        const auto later = seenIn(play);
        // Shows that time did change the screen; otherwise the comparison below would prove
        // nothing.
        EXPECT_NE(later, first);
        // Leaves the screen, so that the steps in open build it afresh at the same late hour.
        play.run("farm");
        follow(play, open);
        EXPECT_EQ(later, seenIn(play));
    }
}

TEST(OpenScreens, AreStillUnderAFingerAndTrueOnceItIsLifted) {
    Play play(CASES[0].plan);
    follow(play, CASES[0].open);
    const auto first = seenIn(play);
    // The finger rests in the corner of the visible area for as long as the clock moves on.
    play.engine.touches().down(play.engine.visible().origin);
    play.run("clock 90000", "wait 3");
    EXPECT_EQ(seenIn(play), first);
    // Cancelled instead of lifted, so that the touch ends without counting as a tap.
    play.engine.touches().cancel();
    play.wait(0.1);
    EXPECT_NE(seenIn(play), first);
}

TEST(OpenScreens, OrdersCantBeDeliveredWhenTheirTimeIsOver) {
    Play play(VETERAN);
    play.run("menu demand", "wait 2");
    // Asked before the time is over as well, or a button that is there from the start would pass.
    EXPECT_FALSE(play.driver.sees("QuestWindow/FW_QuestWinodw_NO_btn"));
    play.run("clock 90000", "wait 2");
    EXPECT_TRUE(play.driver.sees("QuestWindow/FW_QuestWinodw_NO_btn"));
}
