#include "game/ui/CandyQuestion.h"

#include "Play.h"

using namespace game;

TEST(CandyQuestion, StaysQuietForAWeekWhenToldTo) {
    constexpr int WEEK = 7 * 24 * 60 * 60;
    Play play;
    int spent = 0;
    const auto ask = [&](int price) {
        play.use<CandyQuestion>().ask(price, [&](const Token&) { ++spent; });
        play.wait(1.5); // until the box has popped up
    };

    ask(11); // the player has 10
    play.driver.tap("CandyPopupUI/cancleButton");
    ask(10);
    play.driver.tap("MessageBoxUI/FW_MessageBox_no");
    ask(10);
    play.driver.tap("MessageBoxUI/FW_checkbox"); // clears the mark that silences the question
    play.driver.tap("MessageBoxUI/FW_MessageBox_ok");
    EXPECT_EQ(spent, 1);

    ask(10);
    play.driver.tap("MessageBoxUI/FW_MessageBox_ok");
    ask(10); // no question
    EXPECT_EQ(spent, 3);
    play.driver.moveClock(WEEK);
    ask(10);
    EXPECT_EQ(spent, 3);
}
