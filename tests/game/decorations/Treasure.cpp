/*
 * Checks that a tap on a treasure's sign pays out and removes the sign at level 5, and that the
 * same decoration shows no sign at level 4.
 */
#include "Play.h"
#include "game/model/player/ItemListProxy.h"

TEST(Treasure, ATapOnItsSignBringsItIn) {
    Play play(R"({"level": 5, "decos": [{"decoTypeId": 52, "passTouchedAt": 30000}]})");
    play.run("until signPimBtn", "tap signPimBtn");
    EXPECT_FALSE(play.driver.sees("signPimBtn"));
    play.until([&] { return play.use<game::ItemListProxy>().getItemNum(common::ItemType::MONEY) == 1050; });
}

TEST(Treasure, BeginnersFindNone) {
    Play play(R"({"level": 4, "decos": [{"decoTypeId": 52, "passTouchedAt": 30000}]})");
    play.wait(60);
    EXPECT_FALSE(play.driver.sees("signPimBtn"));
}
