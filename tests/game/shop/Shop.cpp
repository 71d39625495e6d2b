/*
 * Buys things in the shop by tapping through its tabs, cards and popups, and compares what is
 * shown with what the server has booked. A purchase runs from a tab to a card, in some tabs on to
 * a list, and then to a popup with the price and the buy button. Beside the plain purchases there
 * are those that fall short, are locked or need a yes first, and popups that a test opens directly
 * because another screen would be their opener.
 */
#include "Play.h"
#include "common/records/types/Crop.h"
#include "game/features/shop/PetNaming.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/hud/MainUI.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerChargeBonusProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerPostBoxListProxy.h"
#include "game/model/screen/ShopStateProxy.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "game/ui/ScreenLinks.h"

using namespace game;
using namespace common::ItemType;

namespace {

// One button and one box serve many kinds of purchase, so these taps don't tell which popup is
// open; tests that care check the popup by its own name.
constexpr const char* BUY = "tap BuyPriceListUI/FW_ShopPopup_buyBtn";
constexpr const char* YES = "tap MessageBoxUI/FW_MessageBox_ok";
constexpr const char* CONFIRM_NAME = "tap ShopPopupUI/FW_ShopPopup_setName_adopt_btn";

struct Shopper : Play {
    // A player with room for more sheep.
    explicit Shopper(const std::string& items = "[[6, 5000], [8, 50]]")
        : Play(R"({"level": 10, "decos": [{"decoTypeId": 3, "x": 1, "y": 1}], "items": )" + items + "}") {}

    void openTab(const std::string& button) { run("menu shop", "tap MainUI/" + button); }
    void tapCard(int index) { run("tap MainUI/FW_shopListBase#" + std::to_string(index), "wait 2"); }
    InputModeProxy::Mode mode() { return use<InputModeProxy>().currentInputMode(); }
};

}

TEST(Shop, ALambIsChosenNamedAndPaid) {
    Shopper play;
    const auto before = play.use<OwnerPetListProxy>().getListN();
    play.openTab("fw_shopPetBtn");
    play.tapCard(0);
    play.run("tap ShopDetailList/FW_shop_petList#0", "wait 2", BUY, "wait 1");
    // The test types nothing: the game has proposed a name already. It is read before the
    // confirmation, to be compared with that of the lamb.
    const std::string name = play.use<PetNaming>().typedName();
    play.run(CONFIRM_NAME, "wait 1");

    EXPECT_TRUE(play.says("TXT_SUCCESS_BUY_PET"));
    EXPECT_TRUE(play.driver.sees("MainUI/shopPet"));
    EXPECT_FALSE(play.driver.sees("ShopDetailList"));
    ASSERT_EQ(play.use<OwnerPetListProxy>().getListN(), before + 1);
    // The new lamb is expected at the end of the list, and the check of the count before this line
    // makes sure that there is one.
    const auto& lamb = play.use<OwnerPetListProxy>().getList().back();
    EXPECT_EQ(lamb.name, name);
    EXPECT_EQ(play.serverItems(MONEY), 5000 - play.use<EnvironmentData>().typeOf(lamb)->buyPrice[0].amount);
}

TEST(Shop, ATicketBuysABoxWithoutCandy) {
    Shopper play("[[8, 0], [10, 1]]");
    play.openTab("fw_QVNButton6");
    play.tapCard(0);
    play.run("until ShopPopupUI/MysteryBoxBuy", BUY, "wait 1", CONFIRM_NAME, "wait 1");
    EXPECT_EQ(play.serverItems(GOTCHATICKET), 0);
    EXPECT_EQ(play.use<OwnerPetListProxy>().getPetCount(10000), 1);
}

TEST(Shop, AFullFarmIsSentToTheHouses) {
    // Without a house one sheep fills the farm. Two ways have to lead to the houses, each through
    // a message box of its own: tapping the sheep, and trying to buy another.
    Play play(R"({"decos": [], "pets": [{"adult": true, "woolGrowingTime": 60}], "items": [[6, 5000]]})");
    play.run("tap object pet first", "until MessageBoxUI/type2", "wait 1", YES, "until MainUI/shopHouse");
    play.run("tap MainUI/fw_shopPetBtn", "tap MainUI/FW_shopListBase#0",
             "tap ShopDetailList/FW_shop_petList#0", "wait 2", BUY, "until MessageBoxUI/type3", "wait 1", YES,
             "until MainUI/shopHouse");
    EXPECT_FALSE(play.driver.sees("ShopPopupUI"));
    EXPECT_FALSE(play.driver.sees("ShopDetailList"));
}

TEST(Shop, ItemsAreBoughtByTheCountAndAShortRowLeadsToGold) {
    Shopper play("[[6, 2450], [8, 50]]");
    const char* more = "tap ShopPopupUI/FW_ShopPopup_num_increase_btn";
    play.openTab("fw_shopItemBtn");
    play.tapCard(12); // a spell, 1,000 gold
    // The count starts at 1 and can't go lower, so one tap down and one up make 2. That costs 2 x
    // 1,000 gold, and 2,450 - 2,000 = 450 remain, too little for a third.
    play.run("tap ShopPopupUI/FW_ShopPopup_num_decrease_btn", more, BUY, "wait 2");
    EXPECT_EQ(play.serverItems(501), 2);
    EXPECT_EQ(play.use<ItemListProxy>().getShowMoney(), 450);
    EXPECT_FALSE(play.driver.sees("ShopPopupUI"));

    play.run("tap MessageBoxUI/FW_MessageBox_confirm");
    play.tapCard(12);
    EXPECT_TRUE(play.shows("450 / 1,000"));
    play.run("tap BuyPriceListUI/priceList#-1", "until MainUI/shopGold");
    EXPECT_FALSE(play.driver.sees("ShopPopupUI"));
}

TEST(Shop, TooLittleMoneyIsSaidAndThePurchaseStaysOpen) {
    // Only the sheep have a list between card and popup. The other tabs fill that step with "wait
    // 0", which does nothing.
    const struct {
        const char *tab, *detail, *popup;
    } CASES[] = {
        {"fw_shopPetBtn", "tap ShopDetailList/FW_shop_petList#0", "ShopPopupUI/AdoptWindow"},
        {"fw_shopHouseBtn", "wait 0", "ShopPopupUI/ShopHouseBuy"},
        {"fw_shopExpandBtn", "wait 0", "ShopPopupUI/ShopExtendBuy"},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.tab);
        Shopper play("[[6, 0], [8, 50]]");
        play.openTab(each.tab);
        play.tapCard(0);
        play.run(each.detail, std::string("until ") + each.popup, "wait 1", BUY, "wait 1");
        EXPECT_TRUE(play.says("LACK_ITEM"));
        EXPECT_TRUE(play.driver.sees(each.popup));
    }
}

TEST(Shop, MissingCandyIsAskedForOnceAndAboveThePurchase) {
    Shopper play("[[8, 0]]");
    play.openTab("fw_QVNButton6");
    play.tapCard(0);
    play.run("until ShopPopupUI/MysteryBoxBuy", "wait 1", BUY, "wait 1");
    ASSERT_TRUE(play.driver.sees("CandyPopupUI/askGotoShop"));
    // Asks for candy a second time while the first question is open. One tap on cancel has to
    // clear the screen, which it wouldn't if two questions lay on top of each other.
    play.use<Prices>().offerCandy(3);
    play.run("tap CandyPopupUI/cancleButton", "wait 1");
    EXPECT_FALSE(play.driver.sees("CandyPopupUI"));
    EXPECT_TRUE(play.driver.sees("ShopPopupUI/MysteryBoxBuy"));

    play.run(BUY, "wait 1", "tap CandyPopupUI/okButton", "until MainUI/shopCandy");
    EXPECT_FALSE(play.driver.sees("ShopPopupUI"));
    play.tapCard(2);
    play.run("tap CandyPopupUI/okButton", "tap store_buy", "until CandyPopupUI/successPurchase");
}

TEST(Shop, ARecipeIsSoldOnce) {
    Shopper play;
    play.openTab("fw_shopItemBtn");
    play.tapCard(1);
    play.run(BUY, "wait 1", "tap MessageBoxUI/FW_MessageBox_confirm");
    play.tapCard(1);
    EXPECT_TRUE(play.says("RECIPE_OWNED"));
    EXPECT_FALSE(play.driver.sees("ShopPopupUI"));
    // The same purchase goes to the server directly, since the game's own refusal says nothing
    // about whether the server would sell the recipe twice.
    EXPECT_FALSE(play.ask({"buyItem.php", {{"userId", PLAYER}, {"itemTypeId", 301}, {"amount", 1}}}).ok());
    EXPECT_EQ(play.serverItems(301), 1);
}

TEST(Shop, WhatIsLockedSaysFromWhenOn) {
    // There is plenty of gold, so the level is the only thing in the way.
    Play play(R"({"level": 2, "items": [[6, 500000]]})");
    play.run("menu shop", "tap MainUI/fw_shopExpandBtn", "tap MainUI/FW_shopListBase#0", "wait 2", BUY,
             "wait 1");
    EXPECT_TRUE(play.shows("レベル3から"));
    play.run("tap MessageBoxUI/FW_MessageBox_confirm", "tap ShopPopupUI/FW_ShopPopup_clostBtn",
             "tap MainUI/fw_shopPlantBtn", "tap MainUI/FW_shopListBase#8/FW_shopSlot_inform_bg", "wait 2",
             BUY, "wait 1");
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_TRUE(play.driver.sees("ShopPopupUI/ShopPlantInfo"));
}

TEST(Shop, AShortRowIsOfferedInItsOwnCurrencyAndBought) {
    Shopper play("[[8, 50], [1, 1]]");
    // The row asks for 3 and the player has 1, so 2 are missing. They are offered for 2 candies,
    // which leaves 50 - 2 = 48, and the open row then has to read 3 / 3.
    play.use<BuyPriceListUIHandler>().BuyPriceShow({120, 100}, {{common::Attr::ITEM, MAGIC, 3}}, nullptr,
                                                   *play.use<MainUI>().root(), true);
    play.run("wait 1", "tap BuyPriceListUI/priceList#-1", "wait 1");
    EXPECT_TRUE(play.shows("2キャンディ"));
    play.run(YES, "wait 1");
    EXPECT_EQ(play.serverItems(CASH), 48);
    EXPECT_TRUE(play.shows("3 / 3"));
}

TEST(Shop, TheWoolOfASheepShornJustBeforeCountsInTheOpenPrice) {
    Play play(R"({"level": 10, "pets": [{"adult": true, "woolGrowingTime": 60}], "items": [[6, 290]]})");
    // 290 gold are too little for a price of 300. The wool's gold has to be counted in while the
    // popup is open, without opening it again.
    play.run("tap object pet first", "link ui://shop/house", "tap MainUI/FW_shopListBase#0", "wait 3");
    EXPECT_TRUE(play.shows("300 / 300"));
}

TEST(Shop, AnOpenerComesBackUnlessItsOwnPurchaseFellShort) {
    Shopper play("[[6, 250]]");
    auto& popup = play.use<ShopPopupWindowMediator>();
    const auto& medicine = *play.use<EnvironmentData>().itemTypeList.find(HEAL);
    // Empty until the opener is told something, so "not told" differs from "told false".
    std::optional<bool> wasShort;
    const offer::BuyMaterial offer{medicine, 3, [&](bool told) { wasShort = told; }};
    popup.show(offer);
    play.run("wait 2", BUY);
    EXPECT_EQ(wasShort, true);
    EXPECT_TRUE(play.says("LACK_ITEM"));

    // The opener isn't told of a shortage in another popup.
    play.use<MessageBox>().hide();
    // This purchase falls short too, but it has no opener to tell. If the shortage stuck to the
    // popup, the next offer would report true on closing, although nobody tried to buy.
    popup.show(offer::BuyItem{medicine});
    play.run("wait 2", BUY);
    play.use<MessageBox>().hide();
    popup.show(offer);
    play.run("wait 2", "tap ShopPopupUI/FW_ShopPopup_clostBtn");
    EXPECT_EQ(wasShort, false);
}

TEST(Shop, ALinkOpensAListWhoseDecorationGoesToBePlaced) {
    Shopper play;
    play.use<ScreenLinks>().questGotoUrlParser("ui://shop/deco/fence");
    play.run("until ShopDetailList/ShopDecoFenceList", "tap ShopDetailList/FW_shop_petList#0", "wait 2", BUY);
    // The lines below read the mode's parameter through a pointer, which fits only this mode, so a
    // wrong mode has to end the test here.
    ASSERT_EQ(play.mode(), InputModeProxy::DECO_BUY_POSITION_SELECT);
    const auto* deco = play.use<InputModeProxy>().param<common::DecoRecord>();
    EXPECT_EQ(play.use<EnvironmentData>().typeOf(*deco)->type, common::ItemCategory::FENCE);
    EXPECT_FALSE(play.driver.sees("ShopDetailList"));
}

TEST(Shop, ACropKeepsTheFieldThatOpenedTheShop) {
    Play play(R"({"fields": [{"fieldId": 7, "x": 4, "y": 4}, {"fieldId": 8, "x": 6, "y": 4}]})");
    play.use<ShopStateProxy>().setShopCategory(ShopStateProxy::PLANT);
    // The field is handed over with the mode, as when the player taps an empty one. The second
    // field is there to show a mix-up: the planting has to name 7 and not 8.
    play.use<InputModeProxy>().update(InputModeProxy::SHOP_PLANT_WINDOW, common::Id(7));
    play.run("tap MainUI/FW_shopListBase#2/FW_shopSlot_inform_bg", "wait 2", BUY);
    const auto* planting = play.use<InputModeProxy>().param<InputModeProxy::Planting>();
    ASSERT_TRUE(planting);
    EXPECT_EQ(planting->fieldId, common::Id(7));
    EXPECT_EQ(planting->cropTypeId, play.use<EnvironmentData>().cropTypeList[0].id);
}

TEST(Shop, LandIsBoughtAndTheShopLeft) {
    Play play(R"({"level": 20, "items": [[6, 1000000]]})");
    const int before = play.use<CurrentFarmInfoProxy>()->farmSize;
    play.run("menu shop", "tap MainUI/fw_shopExpandBtn", "tap MainUI/FW_shopListBase#0", "wait 2", BUY,
             "until MainUI/default");
    EXPECT_GT(play.use<CurrentFarmInfoProxy>()->farmSize, before);
}

TEST(Shop, CandyCardsShowTheFirstPurchaseBonusAndTheBadgeEnds) {
    Shopper play;
    play.use<OwnerInfoProxy>().setAlreadyChargedUser(false);
    play.use<OwnerChargeBonusProxy>().update({1, -30, "2014-09-10 23:59:59"});
    play.openTab("fw_shopCandyBtn");
    play.wait(1);
    EXPECT_TRUE(play.shows("[30+11")); // 30 x 1.3 + 2
    EXPECT_TRUE(play.use<MainUI>().isVisible("fw_bonus_layer"));

    play.use<OwnerInfoProxy>().setAlreadyChargedUser(true);
    play.run("wait 31", "tap MainUI/flButton1", "tap MainUI/fw_shopCandyBtn", "wait 1");
    // 30 x 1.3 is 39, so 9 of the 11 extra candies came from the percentage. They are gone now,
    // and the fixed 2 remain.
    EXPECT_TRUE(play.shows("[30+2"));
    EXPECT_FALSE(play.use<MainUI>().isVisible("fw_bonus_layer"));
}

TEST(Shop, CouponsAreAnsweredByTheirKind) {
    Shopper play;
    const int letters = play.use<OwnerPostBoxListProxy>().count();
    play.run("menu shop");
    // The order counts. The first code, in wide letters and mixed case, has to be taken as
    // WELCOME, which the second row proves by finding that coupon used. The last code has signs
    // that separate the fields of a request, and has to arrive as one text.
    const std::pair<std::string, const char*> cases[] = {
        {"ＷｅLcome", "USE_COUPON_SUCESS_TXT"},
        {"WELCOME", "COUPON_ALREADY_USED_ACCOUNT"},
        {"OPENING", "COUPON_EXPIRED"},
        {"A&B=C", "USE_COUPON_INVALID_TXT"},
    };
    for (const auto& [code, message] : cases) {
        play.run("tap MainUI/fw_shopCouponBtn", "tap edit", "type " + code, "tap MainUI/fw_shopCoupon_okBtn",
                 "wait 2");
        EXPECT_TRUE(play.says(message)) << code;
        play.run("tap MessageBoxUI/FW_MessageBox_confirm", "wait 1");
        EXPECT_FALSE(play.use<MessageBox>().isVisible()) << code;
    }
    // One of the four codes was accepted, so both new letters come from that coupon.
    EXPECT_EQ(play.use<OwnerPostBoxListProxy>().count(), letters + 2);
}

TEST(Shop, AFarewellNeedsAYes) {
    Shopper play;
    int given = 0;
    play.use<ShopPopupWindowMediator>().show(offer::Farewell{play.use<OwnerPetListProxy>().getList().front(),
                                                             [&] { ++given; },
                                                             offer::POPUP_STATE_sellPetConfirmWindow});
    // The no leaves the farewell's popup open, for the next tap goes to another of its buttons
    // without showing it again. That button has to ask as well, and only the yes calls the opener,
    // once.
    play.run("wait 2", "tap ShopPopupUI/sellPet_msg_btn1", "wait 1", "tap MessageBoxUI/FW_MessageBox_no");
    EXPECT_EQ(given, 0);
    play.run("tap ShopPopupUI/sellPet_msg_btn3", "wait 1", YES);
    EXPECT_EQ(given, 1);
    EXPECT_FALSE(play.driver.sees("ShopPopupUI"));
}
