/*
 * Checks that the first login on an empty plan fills the game's lists with the player, their own
 * farm and the money they start with.
 */
#include "Play.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/ItemListProxy.h"
#include "game/model/OwnerInfoProxy.h"

using namespace game;

TEST(Model, ANewPlayerHasWhatTheServerGave) {
    Play play;
    EXPECT_EQ(play.use<OwnerInfoProxy>()->userId, play.account.userId);
    EXPECT_EQ(play.use<OwnerInfoProxy>()->name, "Guest");
    EXPECT_TRUE(play.use<CurrentFarmInfoProxy>().isMyFarm());
    EXPECT_EQ(play.use<CurrentFarmInfoProxy>()->farmSize, 10);
    EXPECT_EQ(play.use<ItemListProxy>().getItemNum(common::ItemType::MONEY), 1000);
}
