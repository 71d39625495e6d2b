/*
 * Checks what a player is shown to own against what is really there. The first test follows the
 * shown money through gains, costs and advances, each step starting from the totals the last one
 * left, so their order matters. The second fills the bag with chosen records and asks how much
 * more of one item fits.
 */
#include "Play.h"
#include "common/records/types/Item.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/ItemListProxy.h"

using namespace game;
using namespace common::ItemType;
using common::InvenType;

TEST(Items, ShownCountersTrailGainsInFlightAndNeverPassTheRealCount) {
    Play play(R"({"items": [[6, 1200]]})");
    auto& items = play.use<ItemListProxy>();
    // With false the gain of 250 is real but not yet shown, so money stays at 1200, while the
    // bills show at once.
    items.updateItemList({{MONEY, 1450, 250}, {BILL, 7, 7}}, false);
    EXPECT_EQ(items.getShowMoney(), 1200);
    EXPECT_EQ(items.getShowBill(), 7);

    // The cost comes off the shown money, not the real total: 1200 - 500 = 700, with the 250 still
    // to be added.
    items.updateItemList({{MONEY, 950, -500}});
    EXPECT_EQ(items.getShowMoney(), 700);
    items.addShowMoney(999);
    EXPECT_EQ(items.getShowMoney(), 950);

    // Paid ahead of the answer, which must not take it a second time.
    items.setMoney(-300);
    items.addShowMoney(-300);
    items.updateItemList({{MONEY, 650, -300}});
    EXPECT_EQ(items.getShowMoney(), 650);

    items.updateItemList({{MONEY, 700, 50}}, false);
    items.update({});
    EXPECT_EQ(items.getShowMoney(), 700);
}

TEST(Inventory, OnlyOwnedSlotsGiveRoom) {
    constexpr int FOOD = 101, OTHER = 102;
    Play play(R"({"user": {"itemInventorySlotNum": 2}})");
    auto& slots = play.use<InventoryListProxy>();
    const int capacity = play.use<EnvironmentData>().itemTypeList.find(FOOD)->inventoryCapacity;
    // In the last case OTHER takes one of the two slots and the four FOOD the other, so the single
    // FOOD has no slot and isn't usable.
    const struct {
        std::vector<common::InventoryRecord> held;
        int usable, room;
    } cases[] = {
        {{}, 0, 2 * capacity},
        {{{InvenType::ITEM, 1, FOOD, 4}, {InvenType::DECO, 1, FOOD, 1}}, 4, 2 * capacity - 4},
        {{{InvenType::ITEM, 9, OTHER, 1}, {InvenType::ITEM, 8, FOOD, 4}, {InvenType::ITEM, 1, FOOD, 1}},
         4,
         capacity - 4},
    };
    for (const auto& [held, usable, room] : cases) {
        slots.update(held);
        EXPECT_EQ(slots.getAvailableInventoryItemNum(InvenType::ITEM, FOOD), usable);
        EXPECT_TRUE(slots.checkInventorySlot(InvenType::ITEM, FOOD, room));
        EXPECT_FALSE(slots.checkInventorySlot(InvenType::ITEM, FOOD, room + 1));
        // Added to the items held, this amount would overflow an int.
        EXPECT_FALSE(slots.checkInventorySlot(InvenType::ITEM, FOOD, INT32_MAX));
    }
    EXPECT_EQ(slots.getInventorySlotNum(InvenType::FUNCTIONAL), 0);
}
