/*
 * Plays the bag and the set-aside tab through the screen and checks both sides: the lists and
 * popups the player sees, and the gold and stacks the server holds. Each test starts a Keeper from
 * its own JSON state, taps through script lines and compares the outcome. Commands sent through
 * play.outside change the state behind the screen, to test that ticks, touches and open tabs cope
 * with it. Answers arrive after a delay, so a wait has to stand between an action and its check.
 * Expected gold is the starting 1000 plus sell prices from the type tables.
 */
#include "Play.h"
#include "common/records/types/Deco.h"
#include "engine/Touch.h"
#include "game/features/inventory/InventoryCommands.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/features/inventory/OwnerFunctionalListProxy.h"
#include "game/features/inventory/TempInvenListProxy.h"
#include "game/hud/MainUI.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoCommands.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ShopRequests.h"

using namespace game;
using common::ItemType::MONEY;

namespace {

constexpr const char* CONFIRM_PRICE = "tap BuyPriceListUI/FW_ShopPopup_buyBtn";
constexpr const char* YES = "tap MessageBoxUI/FW_MessageBox_ok";
constexpr const char* OK = "tap MessageBoxUI/FW_MessageBox_confirm";
constexpr int FENCE = 11, PATH = 21, BENCH = 41;

// Starts each test with the same items and a known sum of gold. The members are pasted in after a
// comma as the rest of the JSON object, so they need at least one entry and no outer braces.
struct Keeper : Play {
    explicit Keeper(const std::string& members, int gold = 1000)
        : Play(R"({"items": [[601, 100], [602, 3], [648, 1], [6, )" + std::to_string(gold) + "]], " +
               members + "}") {}

    void openTab(const std::string& button) { run("menu inven", "tap MainUI/" + button); }
    // Cells count from 1, in the order of the stacks; the wait gives a popup time to open.
    void tapSlot(int cell) { run("tap MainUI/slot" + std::to_string(cell), "wait 1"); }
    void tapPopup(const std::string& button) { run("tap InventoryPopupUI/" + button, "wait 1"); }
    std::string page() { return std::string(use<MainUI>().getComponent("fw_page_txt")->text()); }
    // The id must be in the type list, since the result of find is dereferenced at once.
    const common::DecoType& deco(int id) { return *use<EnvironmentData>().decoTypeList.find(id); }
    int priceOf(int decoTypeId) { return deco(decoTypeId).sellPrice.at(0).amount; }
    // Keeps the order of the list, so a comparison checks where the stacks lie as well as their
    // sizes.
    std::vector<int> decoStacks() {
        std::vector<int> nums;
        for (const auto& slot : use<InventoryListProxy>().getInventoryList(common::InvenType::DECO))
            nums.push_back(slot.num);
        return nums;
    }
};

}

TEST(Inventory, APartOfAStackIsSold) {
    Keeper play(R"("storedDecos": [[11, 5]])");
    play.openTab("inven_deco_btn");
    // The single stack lies in slot 1, so a tap on the empty slot 2 must open nothing.
    play.tapSlot(2);
    EXPECT_FALSE(play.driver.sees("InventoryPopupUI"));
    play.tapSlot(1);
    // Going down from 1 wraps round to the whole stack of 5, and going up from there changes
    // nothing. The last tap makes it 4, a number that neither end of the range would give.
    for (const char* button :
         {"inven_sellBtn_On", "inven_amount_down_btn", "inven_amoun_up_btn", "inven_amount_down_btn"})
        play.tapPopup(button); // the amount: 1, 5, 5, 4
    play.run(CONFIRM_PRICE, "until InventoryPopupUI/InventorySellConfirm");
    EXPECT_EQ(play.serverItems(MONEY), 1000 + 4 * play.priceOf(FENCE));
    // The braces make a vector with the one element 1, the piece left of 5 - 4.
    EXPECT_EQ(play.decoStacks(), std::vector{1});
    EXPECT_TRUE(play.shows("1/" + std::to_string(play.deco(FENCE).inventoryCapacity)));
}

TEST(Inventory, TickedStacksAreSoldWhole) {
    Keeper play(R"("storedDecos": [[11, 5], [21, 3], [41, 2]])");
    play.openTab("inven_deco_btn");
    // Nothing is ticked yet, so the sell button must answer with a message and not with a price.
    play.run("tap MainUI/fw_inventorySelect_btn", "tap MainUI/invenSeleteSell_btn", "wait 1");
    EXPECT_FALSE(play.driver.sees("BuyPriceListUI"));
    play.run(OK);
    // The second tap on slot 2 takes its tick away again, which leaves the 5 fences and the 2
    // benches ticked.
    for (const int cell : {1, 2, 3, 2}) play.tapSlot(cell);
    play.run("tap MainUI/invenSeleteSell_btn", "wait 1", CONFIRM_PRICE, "wait 1", YES, "wait 1");

    const int total = 5 * play.priceOf(FENCE) + 2 * play.priceOf(BENCH);
    EXPECT_TRUE(play.shows("総額: " + std::to_string(total)));
    EXPECT_EQ(play.serverItems(MONEY), 1000 + total);
    EXPECT_EQ(play.decoStacks(), std::vector{3});
    EXPECT_FALSE(play.use<MainUI>().isVisible("invenSeleteSell_btn"));
}

TEST(Inventory, ATickInTheTemporaryTabStaysWithItsType) {
    Keeper play(R"("setAsideDecos": [[11, 1], [21, 3], [41, 2]])");
    play.openTab("tempInven_btn");
    play.run("tap MainUI/fw_inventorySelect_btn");
    // This ticks the 3 paths, which lie in slot 2 for now.
    play.tapSlot(2);
    play.outside.runAsyncCmd(SellDecoFromTempInvenCmd(FENCE, 1)); // the others move up
    play.run("wait 1", "tap MainUI/invenSeleteSell_btn", "wait 1", CONFIRM_PRICE, "wait 1", YES, "wait 1",
             OK);
    // Once the fence is gone the paths lie in slot 1 and the benches in slot 2. A tick bound to
    // the slot would have sold 2 benches here instead of 3 paths.
    EXPECT_EQ(play.serverItems(MONEY), 1000 + play.priceOf(FENCE) + 3 * play.priceOf(PATH));

    play.tapSlot(1);
    // The amount goes from 1 to 2, the whole stack of benches, and the second sell tap completes
    // the sale. With nothing left set aside, the tab must vanish and the decorations come up in
    // its place.
    for (const char* button : {"inven_sellBtn_On", "inven_amoun_up_btn", "inven_sellBtn_On"})
        play.tapPopup(button);
    EXPECT_TRUE(play.driver.sees("MainUI/InventoryDeco"));
    EXPECT_FALSE(play.use<MainUI>().isVisible("tempInven_btn"));
}

TEST(Inventory, TicksEndWithTheirTab) {
    Keeper play(R"("storedDecos": [[11, 5]])");
    play.openTab("inven_deco_btn");
    play.run("tap MainUI/fw_inventorySelect_btn");
    play.tapSlot(1);
    play.run("link ui://inventory/item", "wait 1");
    EXPECT_FALSE(play.use<MainUI>().isVisible("invenSeleteSell_btn"));
}

// The ticks stay when the bag is closed, and a link shows them again.
TEST(Inventory, ATickIsNotPassedOnToWhatLiesInItsSlotNext) {
    Keeper play(R"("storedDecos": [[11, 5]], "decos": [{"decoTypeId": 41}])");
    play.openTab("inven_deco_btn");
    play.run("tap MainUI/fw_inventorySelect_btn");
    play.tapSlot(1);
    play.run("tap MainUI/closeInvenBtn");
    // Selling all 5 fences empties the ticked slot 1. The bench from the farm then moves into the
    // bag and becomes its first stack, where the old tick must not count for it.
    play.outside.runAsyncCmd(SellItemFromInventoryCmd(common::InvenType::DECO, 1, 5));
    play.outside.runAsyncCmd(AllInInventoryDecoCmd(play.use<CurrentFarmInfoProxy>()->farmId, "exceptTile"));
    play.run("wait 1", "link ui://inventory", "wait 1");
    EXPECT_EQ(play.decoStacks(), std::vector{1});
    play.run("tap MainUI/invenSeleteSell_btn", "wait 1");
    EXPECT_TRUE(play.says("CANNOT_SELL_INVENTORY_DECO"));
}

TEST(Inventory, ShowsWhatIsStillOnItsWayThere) {
    Keeper play(R"("decos": [{"decoTypeId": 41}])");
    play.run("menu edit", "wait 1", "tap object deco 1", "wait 0.2", "tap DecoStateInfoPopupUI/invenButton",
             "tap MainUI/fwQVN_exitEditMode_btn");
    play.openTab("inven_deco_btn");
    // The server has not answered yet, so the bench is missing from the tab. It has to appear
    // while the tab stays open, without another tap.
    EXPECT_FALSE(play.shows(play.deco(BENCH).name));
    play.wait(2);
    EXPECT_TRUE(play.shows(play.deco(BENCH).name));
}

TEST(Inventory, ATouchOutlastsALateAnswer) {
    Keeper play(R"("storedDecos": [[11, 5]])");
    play.openTab("inven_deco_btn");
    play.wait(1);
    const engine::Node& slot = *play.use<MainUI>().root()->findChild("slot1");
    // The point is worked out before the merge, so that press and release hit the same place even
    // if the slots are laid out anew in between.
    const engine::Point middle = slot.toWorld(slot.box().center());
    play.engine.touches().down(middle);
    // The answer to this command comes between press and release; the two must still count as one
    // tap on the slot.
    play.outside.runCmd(MergeInventoryCmd(common::InvenType::DECO));
    play.wait(1);
    play.engine.touches().up(middle);
    EXPECT_TRUE(play.use<InventoryPopupMediator>().isOpen());
}

TEST(Inventory, WhatWasSetAsideIsSoldAfterAWeek) {
    Keeper play(R"("setAsideDecos": [[41, 2]])");
    play.openTab("tempInven_btn");
    // One minute short of a week, 604740 seconds, so the waits that follow still end before the
    // deadline.
    play.clock.advance(7 * 24 * 3600 - 60);
    play.wait(3);
    EXPECT_GT(play.ask(GetRecmTempInvenListCmd(1))["user"].get<int>("remainTempInvenExpireTime"), 0);
    // Now the week is over, and the tab must empty itself and turn the benches into gold while it
    // is open.
    play.clock.advance(60);
    play.wait(4);
    EXPECT_EQ(play.use<TempInvenListProxy>().getListNum(), 0);
    EXPECT_TRUE(play.driver.sees("MainUI/InventoryDeco"));
    EXPECT_EQ(play.serverItems(MONEY), 1000 + 2 * play.priceOf(BENCH));
}

TEST(Inventory, WhatIsBeingPlacedIsNotSold) {
    Keeper play(R"("decos": [], "setAsideDecos": [[41, 1]])");
    play.openTab("tempInven_btn");
    play.tapSlot(1);
    play.tapPopup("inven_buildBtn");
    // 604800 seconds are the full week. The bench is being placed when its time runs out, so it
    // must end up on the farm and bring no gold.
    play.run("clock 604800", "wait 3", "tap DecoStateInfoPopupUI/okButton", "wait 2");
    EXPECT_EQ(play.use<CurrentDecoListProxy>().getDecoCount(BENCH), 1);
    EXPECT_EQ(play.serverItems(MONEY), 1000);
}

TEST(Inventory, ArrangingPacksStacksAndSortsThem) {
    Keeper play(R"("storedDecos": [[41, 2], [11, 150]])");
    const int capacity = play.deco(FENCE).inventoryCapacity;
    // These two sales make gaps to be packed: 1 bench stays in slot 1, and slot 2 keeps a single
    // fence out of a full stack.
    play.outside.runAsyncCmd(SellItemFromInventoryCmd(common::InvenType::DECO, 1, 1));
    play.outside.runAsyncCmd(SellItemFromInventoryCmd(common::InvenType::DECO, 2, capacity - 1));
    play.openTab("inven_deco_btn");
    play.run("tap MainUI/fw_inventoryMerge_btn", "wait 1", OK, "wait 1");

    // With a capacity of 50, for example, 150 - 49 = 101 fences are left, which pack into 50, 50
    // and 1, followed by the bench.
    const int left = 150 - (capacity - 1);
    std::vector<int> packed(static_cast<size_t>(left / capacity), capacity);
    if (left % capacity > 0) packed.push_back(left % capacity);
    packed.push_back(1); // the bench, which came first
    EXPECT_EQ(play.decoStacks(), packed);
    EXPECT_EQ(play.use<InventoryListProxy>().getInventoryList(common::InvenType::DECO).back().itemTypeId,
              BENCH);
    // After a new login the list comes from the server again, so this shows that the new order was
    // stored there.
    play.login();
    EXPECT_EQ(play.decoStacks(), packed);
}

TEST(Inventory, TheFirstLockedPageIsBoughtWhileTheGoldLasts) {
    Keeper play(R"("user": {"decoInventorySlotNum": 10})");
    play.openTab("inven_deco_btn");
    // Ten slots fill one page, so one turn to the right leads to the first locked page.
    play.run("tap MainUI/fw_rightPage_btn", "tap MainUI/unlock_btn", "wait 1", CONFIRM_PRICE, "wait 1", OK);
    EXPECT_EQ(play.serverItems(MONEY), 500);
    EXPECT_EQ(play.page(), "2/3");
    EXPECT_FALSE(play.use<MainUI>().isVisible("lockLayer"));

    // The 500 gold left don't pay for the next page. The price list has to stay open under the
    // message, and the slots must still be 20.
    play.run("tap MainUI/fw_rightPage_btn", "tap MainUI/unlock_btn", "wait 1", CONFIRM_PRICE, "wait 1");
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_TRUE(play.driver.sees("BuyPriceListUI"));
    EXPECT_EQ(play.use<InventoryListProxy>().getInventorySlotNum(common::InvenType::DECO), 20);
}

TEST(Inventory, AShortageOffersSlotsOnAnyScreen) {
    Keeper play(R"("user": {"itemInventorySlotNum": 10})");
    // No menu was opened before, so the offer must come up over the plain farm.
    play.outside.send(ShopRequests::INVENTORY_SHORTAGE);
    play.wait(1);
    play.tapPopup("sellConfirm_btn");
    play.run(CONFIRM_PRICE, "wait 1");
    EXPECT_EQ(play.use<InventoryListProxy>().getInventorySlotNum(common::InvenType::ITEM), 20);
}

TEST(Inventory, TheOldBookReturnsToItsPageAfterTheScene) {
    Keeper play(R"("level": 5)");
    const auto slots = play.use<InventoryListProxy>().getInventoryList(common::InvenType::ITEM);
    play.run("menu inven");
    // The position found counts from 0 and the slots from 1. The book has to lie on the first
    // page, as no page is turned.
    play.tapSlot(1 +
                 static_cast<int>(std::ranges::find(slots, Id(648), &common::InventoryRecord::itemTypeId) -
                                  slots.begin()));
    play.tapPopup("invenSell_Left_btn");
    play.tapPopup("invenSell_detail_btn");
    // Steps through the dialogue until the popup returns. The limit of 100 rounds keeps a scene
    // that never ends from hanging the test.
    for (int line = 0; line < 100 && !play.driver.sees("InventoryPopupUI"); ++line) {
        if (play.driver.sees("EffectPopup/nextButton")) play.run("tap EffectPopup/nextButton");
        play.wait(1);
    }
    EXPECT_TRUE(play.driver.sees("MainUI/InventoryItem"));
    EXPECT_EQ(play.use<InventoryPopupMediator>().layout().getComponent("inven_descript_txt")->text(),
              play.use<EnvironmentData>().itemTypeList.find(648)->shepherd.back().script);
}

TEST(Inventory, OnlyTimeTrapsRunDown) {
    Keeper play(R"("level": 5)");
    // 200 seconds are more than the 100 that item 601 holds, so it must stop at 0 and not go
    // below.
    play.clock.advance(200);
    play.wait(2);
    EXPECT_EQ(play.use<OwnerFunctionalListProxy>().getFunctionalInfo(601)->num, 0);
    EXPECT_EQ(play.use<OwnerFunctionalListProxy>().getFunctionalInfo(602)->num, 3);
}

TEST(Inventory, TheServerSellsOnlyWhatIsThere) {
    Keeper play(R"("storedDecos": [[11, 5]], "setAsideDecos": [[41, 2]])");
    // Too many, a negative number, an empty slot, gold itself, more than was set aside and a type
    // that was not set aside. The list holds its entries as BaseLanholmApiCmd, so a sale must be
    // fully described by that type.
    for (const BaseLanholmApiCmd& sale : std::initializer_list<BaseLanholmApiCmd>{
             SellItemFromInventoryCmd(common::InvenType::DECO, 1, 6),
             SellItemFromInventoryCmd(common::InvenType::DECO, 1, -1),
             SellItemFromInventoryCmd(common::InvenType::DECO, 2, 1),
             SellItemFromInventoryCmd(common::InvenType::FUNCTIONAL, MONEY, 1),
             SellDecoFromTempInvenCmd(BENCH, 3), SellDecoFromTempInvenCmd(FENCE, 1)})
        EXPECT_FALSE(play.ask(sale).ok());
    // Slot 1 is named twice and slot 9 is empty, yet the 5 fences are paid for once. The sum also
    // shows that the refused sales took nothing.
    EXPECT_EQ(play.ask(SelectSellInventoryCmd(common::InvenType::DECO, {1, 1, 9})).get<int>("totalGold"),
              5 * play.priceOf(FENCE));
}

TEST(Inventory, ADecorationIsPlacedFromItsSlotOrFromWhatWasSetAside) {
    Keeper play(
        R"("decos": [], "fields": [], "storedDecos": [[21, 2], [11, 1]], "setAsideDecos": [[41, 1]])");
    // Slot 2 holds the single fence and the set-aside tab the single bench, so placing each one
    // uses up its stack.
    for (const auto& [tab, cell] : {std::pair{"inven_deco_btn", 2}, {"tempInven_btn", 1}}) {
        play.openTab(tab);
        play.tapSlot(cell);
        play.tapPopup("inven_buildBtn");
        play.run("tap DecoStateInfoPopupUI/okButton", "wait 2", "farm");
    }
    EXPECT_EQ(play.decoStacks(), std::vector{2});
    EXPECT_EQ(play.use<TempInvenListProxy>().getListNum(), 0);
}
