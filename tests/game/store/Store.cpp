/*
 * Drives the candy shop through purchases: a test taps its way to the first pack, answers the
 * store's window, then compares the candy on the server with what the player sees. Buyer starts
 * without candy, so a total is exactly what the test bought. An order that is paid but not
 * credited waits in open-orders.json, where tests look for it or plant one. Some tests skip the
 * taps and hand events to purchaseMediator or receipts to the server.
 */
#include "Play.h"
#include "common/Receipts.h"
#include "engine/Files.h"
#include "game/features/store/purchaseMediator.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/AppStateProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "server/Server.h"

using namespace game;
using common::Receipt;
using common::ItemType::CASH;

namespace {

// One button both accepts the question before a purchase and closes the window after it.
constexpr const char* CONFIRM = "tap CandyPopupUI/okButton";

struct Buyer : Play {
    explicit Buyer(const std::string& platform = "android")
        : Play(R"({"level": 10, "items": [[8, 0]]})", WITHOUT_QUESTS, platform) {}

    void chooseSmallestPack() { run("tap MainUI/FW_shopListBase#0", "wait 1"); }
    void askToBuy() {
        run("menu shop", "tap MainUI/fw_shopCandyBtn");
        chooseSmallestPack();
    }
    // A missing file counts as an empty list. The text is compared as it stands, so an empty list
    // has to be written as exactly [].
    bool hasOpenOrder() { return engine.files().read("open-orders.json").value_or("[]") != "[]"; }
};

}

TEST(Store, OnlyTheFirstPackBringsMoreOnEveryPlatform) {
    for (const char* platform : {"android", "ios", "win32"}) {
        SCOPED_TRACE(platform);
        Buyer play(platform);
        play.askToBuy();
        EXPECT_TRUE(play.shows("(13)を￥120"));
        play.run(CONFIRM, "tap store_buy", "until CandyPopupUI/successPurchase", "wait 1", CONFIRM);
        play.chooseSmallestPack();
        EXPECT_TRUE(play.shows("(10)を￥120"));
        play.run(CONFIRM, "tap store_buy", "until CandyPopupUI/successPurchase");
        EXPECT_EQ(play.serverItems(CASH), 23);
        EXPECT_EQ(play.use<ItemListProxy>().getCash(), 23);
        EXPECT_FALSE(play.hasOpenOrder());
    }
}

TEST(Store, APurchaseThatEndsWithoutPaymentLeavesTheQuestionOpen) {
    Buyer play;
    play.askToBuy();
    play.run(CONFIRM);
    // Coming back to the foreground must not restart the game while the store's window is open;
    // after the cancel it may.
    EXPECT_FALSE(play.use<AppStateProxy>().foregroundToRestartGame());
    play.run("tap store_cancel", "wait 1");
    EXPECT_TRUE(play.use<AppStateProxy>().foregroundToRestartGame());
    // Neither event decides anything: the first text isn't whole JSON, the second has no response.
    // The question must still be there to be cancelled by hand.
    for (const char* text : {"{", R"({"eventType": "INAPP_PURCHASE_REQUEST"})"})
        play.use<purchaseMediator>().googlePurchaseHandler(text);
    play.run("wait 1", "tap CandyPopupUI/cancleButton", "until CandyPopupUI/failPurchase");
    EXPECT_EQ(play.serverItems(CASH), 0);
}

TEST(Store, APaidOrderSurvivesARestartAndIsCreditedOnce) {
    // The request doesn't arrive; or it does, and its answer doesn't.
    for (const server::Faults& faults : {server::Faults{.status = 500}, server::Faults{.cutOff = true}}) {
        Buyer play;
        play.askToBuy();
        play.run(CONFIRM);
        play.server.setFaults(faults);
        play.run("tap store_buy", "wait 2");
        EXPECT_TRUE(play.hasOpenOrder());
        EXPECT_TRUE(play.use<AppStateProxy>().foregroundToRestartGame());

        // Cleared before the restart, or sending the open order again would fail as well.
        play.server.setFaults({});
        play.app.restartGame("main");
        play.run("wait 1", "farm", "wait 1");
        // With cutOff the server has already credited the order, so its second delivery must leave
        // 13 and not make 26.
        EXPECT_EQ(play.use<ItemListProxy>().getCash(), 13);
        EXPECT_FALSE(play.hasOpenOrder());
    }
}

TEST(Store, AlreadyOwnedDeliversTheOpenOrder) {
    Buyer play;
    play.askToBuy();
    play.engine.files().write("open-orders.json", R"([{"orderId": "a", "productId": "lanholm.candy.1"}])");
    play.use<purchaseMediator>().googlePurchaseHandler(
        R"({"eventType": "INAPP_PURCHASE_REQUEST", "response": 7})");
    play.run("until CandyPopupUI/successPurchase");
    EXPECT_EQ(play.serverItems(CASH), 13);
    EXPECT_FALSE(play.hasOpenOrder());
}

TEST(Store, AnAlteredReceiptBuysNothing) {
    Buyer play;
    // The order number holds a space, a plus, a percent sign and a line break, which URL encoding
    // changes. The last check accepts the receipt only if they arrive as they were signed.
    Receipt receipt = Receipt::sign(play.server.keys(), Receipt::STORE,
                                    common::toText(common::StoreOrder{"a +%\n", "lanholm.candy.1"}));
    const auto isAccepted = [&](const Receipt& sent) {
        return play.ask({"purchaseVerification_ios.php", {{"userId", PLAYER}, {"receipt", sent.joined()}}})
            .ok();
    };
    EXPECT_FALSE(isAccepted({receipt.data + " ", receipt.signature}));
    EXPECT_FALSE(isAccepted({receipt.data, ""}));
    // Right keys and the same data, but signed for another purpose.
    EXPECT_FALSE(isAccepted(Receipt::sign(play.server.keys(), Receipt::VIDEO_SERVICE, receipt.data)));
    EXPECT_EQ(play.serverItems(CASH), 0);
    EXPECT_TRUE(isAccepted(receipt));

    play.use<MessageBox>().hide();
    play.run("menu option", "until OptionWindowUI");
    EXPECT_EQ(play.use<OwnerInfoProxy>().cashCandyNum, 13);
}

TEST(Store, WithoutAWorkingStoreTheButtonRefusesAtOnce) {
    for (const std::string platform : {"android", "toaster"}) {
        Buyer play(platform);
        if (platform == "android") {
            play.use<purchaseMediator>().googlePurchaseHandler(
                R"({"eventType": "INAPP_MODULE_SETUP", "response": "6"})");
            EXPECT_TRUE(play.shows(":6)"));
            play.use<MessageBox>().hide();
        }
        play.askToBuy();
        play.run(CONFIRM, "wait 1", "tap MessageBoxUI/FW_MessageBox_confirm");
        EXPECT_FALSE(play.driver.sees("store_buy"));
    }
}

TEST(Store, MissingCandyLeadsToTheCandyTab) {
    Buyer play;
    // The player has none of the 7 candies, so the call gives true and the window names the
    // shortfall, 7 - 0 = 7.
    EXPECT_TRUE(play.use<Prices>().checkCanBuyItem({{common::Attr::ITEM, CASH, 7}}));
    play.wait(1);
    EXPECT_TRUE(play.shows("あと7個"));
    play.run(CONFIRM, "until MainUI/shopCandy");
}
