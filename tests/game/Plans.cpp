/*
 * Loads a rich plan and a small one, and checks that the player ends up on a farm with nothing in
 * front of it.
 */
#include "Play.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"

using namespace game;

TEST(Plans, TheVeteranLoadsAndStaysOnABareFarm) {
    Play play(VETERAN);
    EXPECT_EQ(play.use<OwnerInfoProxy>()->level, 20);
    EXPECT_EQ(play.use<CurrentPetListProxy>().getListN(), 8u);
    // Gives a late message box the time to appear.
    play.wait(3);
    EXPECT_TRUE(play.driver.sees("MainUI/default"));
    EXPECT_FALSE(play.driver.sees("MessageBoxUI")) << play.driver.dump();
}

TEST(Plans, TheFarmCommandGetsPastWhatPopsUp) {
    Play play(R"({"pets": [{"adult": true, "passBath": 9000}], "items": [[7, 11]]})");
    play.run("tap object pet first"); // a bath brings the last point of the level
    play.until([&] { return play.use<OwnerInfoProxy>()->level == 2; });
    play.run("farm");
    EXPECT_FALSE(play.driver.sees("LevelupWindowUI"));
    // An empty plan starts with 1000 of this item, so 200 have come in, and the server has them
    // too.
    EXPECT_EQ(play.serverItems(6), 1200);
}
