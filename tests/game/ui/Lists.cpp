/*
 * Drives lists, page arrows and the command menu by taps and commands, as a player or a script
 * would, and compares what the callbacks were told. The list and page tests share a fixture that
 * puts a card of its own into the window layer and waits until it can be tapped. The menu test
 * needs no card and works on the main screen of its Play.
 */
#include "Play.h"
#include "game/hud/MainUIMediator.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/ListView.h"
#include "game/ui/TabsAndPages.h"

#include <numeric>

using namespace game;

// A second pet card, whose list and buttons nobody else fills.
class Lists : public ::testing::Test {
protected:
    // The card must hang in the scene and be in the state that holds the list and the buttons
    // before the driver can tap them. Play is declared before the card, as the card is built from
    // its game and has to be destroyed first.
    Lists() {
        play.use<GameSceneMediator>().windowLayer->add(card.root());
        card.setState("ownerPetInfo");
        play.wait(1);
    }
    void tap(const std::string& name) { play.driver.tap("PetStateInfoPopupUI/" + name); }

    Play play;
    Layout card{play.game, "PetStateInfoPopupUI"};
};

TEST_F(Lists, TapsReachTheRowThatACellShowsNow) {
    std::string tapped;
    std::vector<int> drawn;
    const auto fill = [&](Cell& cell, const int& row) {
        drawn.push_back(row);
        // Rows from 110 on set no handler for the button. A cell that showed row 101 and is used
        // again for such a row must not keep the old one.
        if (row < 110) cell.onTap("alert", [&] { tapped += " button" + std::to_string(row); });
    };
    ListView<int> list(play.game, {.cell = "SquareSlotUI",
                                   .state = "CombinationSheepCostSlot",
                                   .fill = fill,
                                   .tap = [&](Cell&, int row) { tapped += " row" + std::to_string(row); }});
    std::vector<int> rows(30);
    std::iota(rows.begin(), rows.end(), 100);
    list.show(card, "itemList", rows);
    play.wait(0.1);
    // Of 30 rows just the four in sight are filled.
    EXPECT_EQ(drawn, (std::vector{100, 101, 102, 103}));

    // The last row comes first among the children: #0 is row 129 and #14 is row 115, while -1 and
    // -2 count from the other end and reach rows 100 and 101. Two taps aim at the cell of row 129,
    // its button and the cell itself, but one entry results.
    for (const char* target : {"#-1", "#-2/alert", "#0/alert", "#0", "#14"})
        tap(std::string("itemList") + target);
    EXPECT_EQ(tapped, " row100 button101 row129 row115");
    EXPECT_THROW(tap("itemList#30"), engine::Driver::Failure);

    drawn.clear();
    std::iota(rows.begin(), rows.end(), 200);
    list.show(card, "itemList", rows);
    play.wait(0.1);
    // The tap on #14 had scrolled to row 115, the sixteenth. The new rows are therefore drawn from
    // 212 to 215 and not from 200 on.
    EXPECT_EQ(drawn, (std::vector{212, 213, 214, 215})) << "it keeps its place";
}

TEST_F(Lists, ArrowsShowWhereTheyLeadToAnotherPage) {
    constexpr int HIDDEN = -1;
    // Pages count from 0 and labels from 1. Page 7 of 5 is brought back to the last one, so its
    // label is "5 / 5" and its arrow leads to 3. With wrapping, the first of three pages leads
    // back to 2. A single page hides both arrows even then, since they would lead to itself, and
    // no pages at all look like one.
    const struct {
        int page, count;
        bool wraps;
        const char* label;
        int previous, next;
    } CASES[] = {
        {1, 5, false, "2 / 5", 0, 2},          {0, 5, false, "1 / 5", HIDDEN, 1},
        {7, 5, false, "5 / 5", 3, HIDDEN},     {0, 3, true, "1 / 3", 2, 1},
        {0, 1, true, "1 / 1", HIDDEN, HIDDEN}, {0, 0, false, "1 / 1", HIDDEN, HIDDEN},
    };
    for (const auto& each : CASES) {
        // HIDDEN is no page, so an arrow that calls nothing can't pass for one that turned.
        int turnedTo = HIDDEN;
        showPages(card,
                  {"prevButton", "nextButton", "fw_QVN_pet_name_txt", each.page, each.count, each.wraps},
                  [&](int page) { turnedTo = page; });
        EXPECT_EQ(card.getComponent("fw_QVN_pet_name_txt")->text(), each.label);
        for (const auto& [arrow, page] :
             {std::pair{"prevButton", each.previous}, {"nextButton", each.next}}) {
            ASSERT_EQ(card.isVisible(arrow), page != HIDDEN) << each.label << arrow;
            if (page == HIDDEN) continue;
            tap(arrow);
            EXPECT_EQ(turnedTo, page) << each.label << arrow;
        }
    }
}

TEST(CommandMenu, AScriptReachesAnyEntryOfAFullClosedMenu) {
    using Place = MainUIMediator::Entry;
    Play play;
    auto& menu = play.use<MainUIMediator>();
    // Each place asked for below differs from the one before it and from HOME, so a command that
    // runs nothing is noticed.
    Place ran = Place::HOME;
    for (int i = 0; i <= Place::SHOP; ++i) menu.setCommand(Place(i), {[&ran, i] { ran = Place(i); }});
    menu.refreshMenu();
    for (const auto& [id, place] :
         {std::pair{"guest", Place::GUEST}, {"shop", Place::SHOP}, {"mail", Place::MAIL}}) {
        menu.closeMenu();
        play.driver.command(std::string("menu ") + id);
        EXPECT_EQ(ran, place) << id;
    }
    EXPECT_THROW(play.driver.command("menu home"), engine::Driver::Failure);
}
