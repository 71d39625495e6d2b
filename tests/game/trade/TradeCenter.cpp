/*
 * Visits the trade center, where sheep from the stock are sold for bills and a ship offers breeds
 * of its own for a limited time. Trader sets up the player, the stock and the ship, and opens the
 * screen; the tests then tap, or move the clock to let the ship's time run out. Results are read
 * from the server's items, from the ship's remaining time and offers in TradingPetInfoListProxy,
 * and from the state of MainUI.
 */
#include "Play.h"
#include "common/records/Item.h"
#include "game/features/trade/TradeCommands.h"
#include "game/hud/MainUI.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/ui/MessageBox.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

using namespace game;
using namespace common::ItemType;

namespace {

constexpr const char* YES = "tap MessageBoxUI/FW_MessageBox_ok";
constexpr int DAY = 86400;

// At the trade center, whose ship has one known and one unknown breed and stays for an hour.
struct Trader : Play {
    // The three sheep differ in what a sale needs: the first has its stars but isn't in the stock,
    // the second has both, the third is in the stock without its stars. The player starts with 55
    // bills.
    explicit Trader(int candies = 0)
        : Play(R"({"level": 12, "questsDone": [229], "decos": [{"decoTypeId": 3}],
                   "items": [[12, 55], [8, )" +
               std::to_string(candies) + R"(]],
                   "pets": [{"fullQuality": true},
                            {"petTypeId": 4, "fullQuality": true, "inInventory": true},
                            {"petTypeId": 23, "adult": true, "inInventory": true}],
                   "tradeOffer": {"sellPetIdList": [{"petId": 91}, {"petId": 777}], "nextRefreshTime": 3600}})") {
        run("menu trade", "wait 1");
    }
    // Opens the ship's window afresh, taps an option and agrees to the question. The waits let one
    // window settle before the next tap.
    void choose(const std::string& option) {
        run("tap MainUI/tradeShip_time_btn", "wait 1", "tap TradeCenterPopupUI/" + option, "wait 1", YES,
            "wait 2");
    }
    TradingPetInfoListProxy& ship() { return use<TradingPetInfoListProxy>(); }
};

}

TEST(TradeCenter, TakesOnlyAStockedSheepWithAllItsStars) {
    Trader play;
    // Sent straight to the server, so it is the server that must refuse them. Positions 0 and 2
    // are the sheep not in the stock and the one without stars.
    for (const int refused : {0, 2})
        EXPECT_FALSE(
            play.ask(TradeSellPetCmd(play.use<OwnerPetListProxy>().getTotalPetList().at(refused))).ok());
    play.use<MessageBox>().hide();

    play.run("tap MainUI/myPet_List#-2/petTrade_btn", "wait 1", "tap ShopPopupUI/sellPet_msg_btn1", "wait 1",
             YES, "wait 3", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
    // 55 bills and 10 for the sheep; of the two in the stock, one is left.
    EXPECT_EQ(play.serverItems(BILL), 65);
    EXPECT_EQ(play.use<OwnerStockPetListProxy>().getTotalPetCount(), 1);
    EXPECT_EQ(play.use<MainUI>().currentState(), "TradePet");
}

TEST(TradeCenter, OpensAtTheFirstSheepThatCanGo) {
    // Only the sixth of the seven has both its stars and a place in the stock, so its button is in
    // sight only if the list has moved there by itself.
    Play play(R"({"level": 12, "pets": [{}, {}, {}, {}, {"inInventory": true},
                  {"fullQuality": true, "inInventory": true}, {"inInventory": true}]})");
    play.run("link ui://trade/1", "wait 1");
    EXPECT_TRUE(play.driver.sees("TradeCenterSlots/petTrade_btn"));
}

TEST(TradeCenter, TheWayThroughTheDiaryCountsForTheQuestThatIntroducesIt) {
    Play play(R"({"level": 12, "questsDone": [229], "questsDoing": [230]})");
    play.run("link ui://diary", "wait 1", "tap MainUI/diary_goto_tradePost", "wait 1");
    EXPECT_EQ(play.use<MainUI>().currentState(), "TradePet");
    EXPECT_EQ(play.use<UserActionProxy>().getActionNum(202), 1);
}

TEST(TradeCenter, SellsWhatTheShipHasForBills) {
    Trader play;
    // Breed 92 isn't on this ship, which has 91 and 777.
    EXPECT_EQ(play.ask({"buyPet.php", {{"userId", PLAYER}, {"petTypeId", 92}, {"name", "Moon"}}}).error(),
              "cannot buy pet type");
    play.use<MessageBox>().hide();

    // The unknown breed is tapped first and must not get in the way of buying the known one. The
    // clock then passes the ship's hour while the name box is open, and the purchase must still go
    // through: 55 - 50 = 5 bills.
    play.run("tap MainUI/tradeLimitPet_btn", "wait 1", "tap MainUI/tradeLimitPet_List#1", "wait 1",
             "tap MainUI/tradeLimitPet_List#0", "wait 1", "tap BuyPriceListUI/FW_ShopPopup_buyBtn",
             "clock 3600", "wait 3", "tap ShopPopupUI/FW_ShopPopup_setName_adopt_btn", "wait 2");
    EXPECT_TRUE(play.use<OwnerPetListProxy>().isHavePet(91)) << "the ship has waited for its name";
    EXPECT_EQ(play.serverItems(BILL), 5);
}

TEST(TradeCenter, CandyKeepsTheShipOrCallsTheNext) {
    Trader play(60);
    play.run("tap MainUI/tradeLimitPet_btn", "wait 1");
    play.choose("tradeShipSlot_1");
    // The first option adds a day to the hour left, 86400 + 3600 = 90000 seconds. The margin of 30
    // covers the waits.
    EXPECT_NEAR(play.ship().getRemainTime(), DAY + 3600, 30);
    EXPECT_EQ(play.ship().getSellPetInfo().size(), 2u);

    play.choose("tradeShipSlot_2");
    // The second option brings other sheep and leaves the time alone. Both together cost 50 of the
    // 60 candies.
    EXPECT_NEAR(play.ship().getRemainTime(), DAY + 3600, 30);
    EXPECT_EQ(play.ship().getSellPetInfo().size(), 4u);
    EXPECT_EQ(play.use<ItemListProxy>().getCash(), 10);

    // The 10 candies left don't pay for another day, so agreeing leads to the candy shop and
    // nothing is taken.
    play.choose("tradeShipSlot_1");
    play.run("until CandyPopupUI/askGotoShop");
    EXPECT_EQ(play.serverItems(CASH), 10);
}

TEST(TradeCenter, TheNextShipComesWhileThePlayerLooks) {
    Trader play;
    play.run("tap MainUI/tradeLimitPet_btn", "wait 1", "tap MainUI/tradeShip_time_btn", "wait 1",
             "tap TradeCenterPopupUI/tradeShipSlot_2", "wait 1", "clock 3600", "wait 3");
    EXPECT_NEAR(play.ship().getRemainTime(), 7 * DAY, 30);
    EXPECT_EQ(play.driver.dump().find("TradeCenterPopupUI"), std::string::npos);
    EXPECT_FALSE(play.use<MessageBox>().isVisible()); // its question was about the old ship
    EXPECT_EQ(play.use<MainUI>().currentState(), "TradeLimitPet");
}

TEST(TradeCenter, ARefusedShipIsAskedForLessAndLessOften) {
    Trader play;
    int requests = 0;
    // The refusal arrives with status 200, so it has to be recognized by the state in the answer,
    // not by a failed connection.
    play.app.network().answerBy(play.app.installation().getApiBaseURL() + "refreshTradePetList.php",
                                [&](const Lanholm::HttpRequest&) {
                                    ++requests;
                                    return Lanholm::HttpAnswer{R"({"state": "error", "error": "closed"})",
                                                               200};
                                });
    play.run("tap MainUI/tradeLimitPet_btn", "wait 1", "clock 3600", "wait 20");
    // The pauses add up, which puts the requests at 0, 2, 6 and 14 seconds. The next would come at
    // 30, after the 20 seconds waited here.
    EXPECT_EQ(requests, 4); // at once, and after 2, 4 and 8 seconds
    EXPECT_EQ(play.ship().getSellPetInfo().size(), 2u);
}

TEST(TradeCenter, SurchargesAreRoundedHalfUp) {
    // 250 and 3 percent make 257.5, the one exact half, which goes up to 258. 103.95 and 366.3 go
    // to the nearest whole number, and a negative percentage is a discount.
    constexpr int CASES[][3] = {{250, 3, 258}, {99, 5, 104}, {333, 10, 366}, {100, -10, 90}};
    for (const auto& [cost, percent, price] : CASES)
        EXPECT_EQ(TradingPetInfoListProxy::priceOf(cost, percent), price);
}
