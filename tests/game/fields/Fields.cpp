/*
 * Plays through the life of fields: sowing, harvesting, reviving, clearing, moving, buying and
 * selling. A Gardener starts a farm with given fields and items, and its tests tap fields at set
 * intervals and then check mode, cards, records and amounts. Many of them are about rhythm: when a
 * row of quick taps has ended its mode, the taps that still follow must not open a card, a shop or
 * a level-up letter. A pause, or a second tap on the same field, shows that the player means it.
 * For that reason the waits between taps are part of what is tested and can't be changed freely.
 */
#include "Farmer.h"
#include "game/features/fields/FieldStateInfoPopupMediator.h"
#include "game/features/fields/PlotCommands.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/hud/MainUI.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "game/ui/MessageBox.h"
#include "lanholm/widgets/UIFlowScrollList.h"

using namespace game;
using namespace common::ItemType;
using common::FieldState;
using Lanholm::TilePosition;
using enum InputModeProxy::Mode;

namespace {

// What this button does depends on the crop: it harvests a ripe one and revives a withered one.
constexpr const char* RIGHT = "tap FieldStateInfoPopupUI/fw_QVN_slot_right_btn";
constexpr const char* OK = "tap FieldStateInfoPopupUI/okButton";
constexpr int CARROT = 101;

struct Gardener : Farmer {
    // The fields are a whole JSON array with its brackets, and their order gives the ids from 0.
    // The items are pairs of type and amount; by default 1000 of MONEY and 50 of CASH.
    explicit Gardener(const std::string& fields, const std::string& items = "[[6, 1000], [8, 50]]")
        : Farmer(R"({"level": 10, "questsDone": [1000, 1004], "decos": [], "pets": [], "fields": )" + fields +
                 R"(, "items": )" + items + "}") {}

    // The id must be in the list, because the result of find is used without a check. Each call
    // looks again, so later calls see later states.
    const FieldRecord& field(int id) { return *use<CurrentFieldListProxy>().find(id); }
    TilePosition placeOf(int id) { return {field(id).x, field(id).y}; }
    void tapField(int id) { run("tap object field " + std::to_string(id), "wait 0.2"); }
    // Finger down and up at the same moment, then 0.3 of rest. So two of these taps in a row are
    // 0.3 apart, plus whatever the test waits in between.
    void tapBriskly(engine::Point point) {
        engine.touches().down(point);
        engine.touches().up(point);
        wait(0.3);
    }
};

}

TEST(Fields, ARowIsPlantedRipensAndIsHarvestedInOneSweep) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}])");
    const auto carrots = play.items(CARROT);
    play.tapField(0);
    play.run("wait 1", "tap MainUI/FW_shopListBase#2", "wait 2");
    EXPECT_EQ(play.mode(), PLANTING_FROM_SHOP);
    play.tapField(1);
    // The planting mode ends by itself once no bare field is left. Two seeds at 4 each leave 1000
    // - 8 = 992.
    play.until([&] { return play.mode() == DEFAULT; });
    EXPECT_EQ(play.items(MONEY), 992);

    // Field 1 was sown last, so when it is ripe field 0 is ripe too.
    play.until([&] { return play.field(1).state == FieldState::BEARED; });
    play.tapField(0);
    // The button harvests field 0 and turns on the harvest mode, in which a tap on field 1 is
    // enough. Each field gives 2 carrots, hence the 4 below.
    play.run(RIGHT, "wait 2");
    EXPECT_EQ(play.mode(), HARVEST_TARGET_SELECT);
    play.tapField(1);
    play.wait(2);
    EXPECT_EQ(play.mode(), DEFAULT);
    EXPECT_EQ(play.items(CARROT), carrots + 4);
}

// The first of the hasty taps opens the shop, and the others hit the seeds there.
TEST(Fields, AHastyRowOpensTheShopAndSowsNothing) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}])");
    play.tapField(0);
    play.wait(1);
    const auto& seeds =
        dynamic_cast<const Lanholm::UIFlowScrollList&>(play.use<MainUI>().at("FW_shopListBase"));
    const engine::NodePtr carrots = seeds.getSlot(2);
    // The place of the seed is measured while the shop is open, because the quick taps below are
    // aimed at it before the shop can be looked at again.
    const engine::Point seed = carrots->toWorld(carrots->box().center());
    play.run("farm");
    // A field covers two tiles each way, so (4, 4) is the middle of the one at (3, 3). No seed may
    // be picked, which would have changed the mode to PLANTING_FROM_SHOP.
    for (const engine::Point at : {play.at(4, 4), seed, seed + engine::Point{0, 20}, seed})
        play.press(at, 0.05);
    play.wait(1);
    EXPECT_EQ(play.mode(), SHOP_PLANT_WINDOW);
}

TEST(Fields, ASeedWithoutAPlaceLeavesTheHandForTheHarvest) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "beared", "cropTypeId": 101}])");
    // The shop is reached by a link, as there is no bare field to tap. The seed stays in hand with
    // nowhere to go, and the ripe field must still open its card.
    play.run("link ui://shop/crop", "wait 1", "tap MainUI/FW_shopListBase#2", "wait 2");
    EXPECT_EQ(play.mode(), PLANTING_FROM_SHOP);
    play.tapField(0);
    play.run(RIGHT, "wait 2");
    EXPECT_EQ(play.field(0).state, FieldState::READY);
}

TEST(Fields, AHastyRowThatAnUnripeCropHasEndedOpensNoCard) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "growing", "cropTypeId": 104},
                      {"x": 5, "y": 3, "state": "beared", "cropTypeId": 104}])");
    play.use<InputModeProxy>().update(HARVEST_TARGET_SELECT);
    // The first tap, on the unripe crop, ends the harvest mode. The other seven follow without a
    // pause, so they still belong to the row.
    for (int tap = 0; tap < 8; ++tap) play.press(tap % 2 == 0 ? play.at(4, 4) : play.at(6, 4), 0.1);
    EXPECT_FALSE(play.driver.sees("FieldStateInfoPopupUI"));
    play.wait(1);
    play.tapField(1);
    EXPECT_TRUE(play.driver.sees("FieldStateInfoPopupUI"));
}

TEST(Fields, ATapJustAfterARowHasEndedByItselfIsTaken) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "beared", "cropTypeId": 104}])");
    play.use<InputModeProxy>().update(HARVEST_TARGET_SELECT);
    // Nobody has tapped here: the mode runs out alone. As no hand is in motion, the very next tap
    // has to count.
    play.until([&] { return play.mode() == DEFAULT; });
    play.press(play.at(4, 4), 0.1);
    EXPECT_TRUE(play.driver.sees("FieldStateInfoPopupUI"));
}

TEST(Fields, ABriskHarvestThatABareFieldHasEndedOpensNoShopAndNoLetter) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}, {"x": 7, "y": 3}])");
    play.use<InputModeProxy>().update(HARVEST_TARGET_SELECT);
    // A level-up letter is now waiting, and would open if the game took the row for finished.
    play.use<LevelUpWindowMediator>().announce();
    for (const int x : {4, 6, 8, 4, 6, 8}) {
        play.press(play.at(x, 4), 0.1);
        play.wait(0.3);
    }
    EXPECT_EQ(play.mode(), DEFAULT);
    EXPECT_FALSE(play.use<LevelUpWindowMediator>().isOpen());
    // This tap comes after the same 0.3 as the others, but on the same field as the one before.
    // That makes it a choice and not a part of the row, so the shop opens.
    play.press(play.at(8, 4), 0.1);
    EXPECT_EQ(play.mode(), SHOP_PLANT_WINDOW);
}

TEST(Fields, WhatABriskRowHasKeptBackOpensOnceTheHandRests) {
    Gardener play(R"([{"x": 3, "y": 3}])");
    play.use<InputModeProxy>().update(HARVEST_TARGET_SELECT);
    play.use<LevelUpWindowMediator>().announce();
    play.press(play.at(4, 4), 0.1);
    // The letter is held back as long as more taps might follow, and opens within the next second
    // without another tap.
    EXPECT_EQ(play.mode(), DEFAULT);
    play.wait(1);
    EXPECT_TRUE(play.use<LevelUpWindowMediator>().isOpen());
}

TEST(Fields, ABriskRowThatMissesACropDoesNothingElseUntilTheHandPauses) {
    for (const auto& [mode, state] :
         {std::pair(HARVEST_TARGET_SELECT, "beared"), {CLEAN_TARGET_SELECT, "withered"}}) {
        const std::string crop = std::string(R"("state": ")") + state + R"(", "cropTypeId": 104)";
        Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3, )" + crop + R"(}, {"x": 7, "y": 3, )" + crop +
                      "}]");
        play.use<InputModeProxy>().update(mode);
        play.use<LevelUpWindowMediator>().announce();
        // The bare field at 4 ends the mode. The taps after it hit real crops, but they come 0.3
        // apart and switch fields each time, so none may open a card.
        for (const int x : {4, 6, 8, 6, 8, 6, 8}) {
            play.tapBriskly(play.at(x, 4));
            EXPECT_FALSE(play.driver.sees("FieldStateInfoPopupUI")) << state;
        }
        // With the 0.3 of the last tap this makes a pause of 0.4, which is enough for the next tap
        // to count, though it too goes to another field.
        play.wait(0.1);
        play.tapBriskly(play.at(6, 4));
        EXPECT_TRUE(play.driver.sees("FieldStateInfoPopupUI")) << state;
        play.run("farm until LevelupWindowUI"); // it has waited
    }
}

TEST(Fields, ABriskHandCanSowAsSoonAsAllIsHarvested) {
    // With the rest inside tapBriskly, the first tap on the bare field comes 0.3 or 1.2 after the
    // harvest tap.
    for (const double pause : {0.0, 0.9}) { // before the last crop is in, and after
        Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3, "state": "beared", "cropTypeId": 104}])");
        play.use<InputModeProxy>().update(HARVEST_TARGET_SELECT);
        play.tapBriskly(play.at(6, 4));
        play.wait(pause);
        // Stops as soon as the shop is open, because a further tap would land in the shop.
        for (int tap = 0; tap < 5 && play.mode() != SHOP_PLANT_WINDOW; ++tap) play.tapBriskly(play.at(4, 4));
        EXPECT_EQ(play.mode(), SHOP_PLANT_WINDOW) << pause;
    }
}

TEST(Fields, ACalmHandThatHasHarvestedAllSowsWithTheSecondTapOnABareField) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3, "state": "beared", "cropTypeId": 104}])");
    play.use<InputModeProxy>().update(HARVEST_TARGET_SELECT);
    // The first tap harvests, the second meets the bare field while the row is still ending, and
    // the third repeats it and opens the shop.
    for (const int x : {6, 4, 4}) {
        play.press(play.at(x, 4), 0.1);
        play.wait(0.32);
    }
    EXPECT_EQ(play.mode(), SHOP_PLANT_WINDOW);
}

TEST(Fields, ABriskHandThatGoesOnAfterTheLastSeedOpensNoCard) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}])");
    play.tapField(0);
    play.run("wait 1", "tap MainUI/FW_shopListBase#2");
    // Choosing the seed has sown field 0, so the first tap here sows the last bare field and ends
    // the row. The seven that follow hit growing crops.
    for (const int x : {6, 4, 6, 4, 6, 4, 6, 4}) {
        play.press(play.at(x, 4), 0.1);
        play.wait(0.3);
        EXPECT_FALSE(play.driver.sees("FieldStateInfoPopupUI"));
    }
    EXPECT_EQ(play.mode(), DEFAULT);
    // A repeat on the field of the last tap, which is what lets the card open after no more than
    // the usual 0.3.
    play.press(play.at(4, 4), 0.1);
    EXPECT_TRUE(play.driver.sees("FieldStateInfoPopupUI"));
}

TEST(Fields, WhoeverHasReadSomethingAfterARowCanSowAtOnce) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}])");
    play.use<InputModeProxy>().update(HARVEST_TARGET_SELECT);
    play.press(play.at(4, 4), 0.1);
    // A message that has to be read and closed breaks the rhythm, so the next tap is a new start
    // even though the row ended with a tap.
    play.use<MessageBox>().showMessage("news");
    play.run("wait 2", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 0.45");
    play.press(play.at(6, 4), 0.1);
    EXPECT_EQ(play.mode(), SHOP_PLANT_WINDOW);
}

TEST(Fields, WhoeverPutsASeedAwayCanChooseAnotherAtOnce) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}])");
    play.tapField(0);
    // Putting the seed away by the exit button is a decision too: 0.45 later a tap on a bare field
    // must open the shop again.
    play.run("wait 1", "tap MainUI/FW_shopListBase#2", "wait 0.3", "tap MainUI/fwQVN_exitEditMode_btn2",
             "wait 0.45");
    play.press(play.at(6, 4), 0.1);
    EXPECT_EQ(play.mode(), SHOP_PLANT_WINDOW);
}

TEST(Fields, ASeedsSignDoesNotStandBeforeTheHarvest) {
    Gardener play(R"([{"x": 5, "y": 5, "state": "beared", "cropTypeId": 104},
                      {"x": 3, "y": 3}, {"x": 7, "y": 3, "state": "beared", "cropTypeId": 104}])");
    play.wait(2);
    // Gives the sign over a field, or null if there is none.
    const auto sign = [&](int id) { return play.farm().getSlot(id)->findChild("fieldWishPim"); };
    EXPECT_TRUE(sign(1));
    play.tapField(0);
    play.run(RIGHT, "wait 3");
    ASSERT_EQ(play.mode(), HARVEST_TARGET_SELECT);
    // Field 0 is bare now as field 1 is, but no bare field shows its sign during the harvest,
    // where it could take a tap meant for a crop.
    EXPECT_FALSE(sign(0)) << "that has just been harvested";
    EXPECT_FALSE(sign(1));
    play.tapField(2);
    play.until([&] { return play.mode() == DEFAULT; });
    // Once field 2 is harvested the mode ends, and all three bare fields ask for a seed.
    EXPECT_TRUE(sign(0) && sign(1) && sign(2));
}

TEST(Fields, AQuickRowIsSownOnlyAsFarAsTheGoldGoes) {
    // Seeds cost 4, so 9 gold pays for two fields and leaves 9 - 8 = 1. The third must be refused
    // by the game itself.
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}, {"x": 3, "y": 5}])", "[[6, 9]]");
    play.tapField(0);
    play.run("wait 1", "tap MainUI/FW_shopListBase#2");
    play.tapField(1);
    play.tapField(2);
    EXPECT_TRUE(play.says("LACK_ITEM"));
    // Long enough for the server's answers to come in, any of which could put an error in place of
    // the text.
    play.wait(3);
    EXPECT_EQ(play.items(MONEY), 1);
    EXPECT_TRUE(play.says("LACK_ITEM")) << "no error has taken its place";
}

TEST(Fields, CandyIsAskedForOnceAndThenThePanelMovesOn) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "withered", "cropTypeId": 104},
                      {"x": 5, "y": 3, "state": "withered", "cropTypeId": 104},
                      {"x": 3, "y": 5, "state": "withered", "cropTypeId": 104}])");
    play.tapField(0);
    play.run(RIGHT);
    EXPECT_TRUE(play.says("ASK_USECASH_WITHERED_CROP"));
    play.answerYes();
    // The first yes holds for the later crops, so no question is answered here. The next button is
    // tapped once only: after the second crop the panel goes on to the third by itself.
    play.run("wait 3", "tap FieldStateInfoPopupUI/nextButton", RIGHT, RIGHT, "wait 3");
    for (const int id : {0, 1, 2}) EXPECT_EQ(play.field(id).state, FieldState::BEARED) << id;
    EXPECT_EQ(play.items(CASH), 50 - 3 * 2);
}

TEST(Fields, TheNextQuestionKnowsOfTheCandyThatTheLastOneCosts) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "withered", "cropTypeId": 104},
                      {"x": 5, "y": 3, "state": "withered", "cropTypeId": 104}])");
    play.tapField(0);
    play.run(RIGHT);
    EXPECT_TRUE(play.shows(":50)"));
    // Without this the second crop would be revived without a question, and there would be no text
    // to compare.
    play.use<MessageBox>().toggleCheck(); // ask again
    play.answerYes();
    // The pause is short, so the new question must already count the 2 candies of the first crop:
    // 50 - 2 = 48.
    play.run("wait 0.3", "tap FieldStateInfoPopupUI/nextButton", RIGHT);
    EXPECT_TRUE(play.shows(":48)"));
}

TEST(Fields, AQuickRowIsRevivedOnlyAsFarAsTheCandyGoes) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "withered", "cropTypeId": 104},
                      {"x": 5, "y": 3, "state": "withered", "cropTypeId": 104},
                      {"x": 3, "y": 5, "state": "withered", "cropTypeId": 104}])",
                  "[[8, 5]]");
    play.tapField(0);
    play.run(RIGHT);
    play.answerYes();
    // Five candies revive two crops at 2 each. The 1 that is left is too little for the third, so
    // candies are offered for sale.
    play.run("wait 3", "tap FieldStateInfoPopupUI/nextButton", RIGHT, "wait 0.5", RIGHT, "wait 3");
    EXPECT_EQ(play.items(CASH), 1);
    EXPECT_TRUE(play.driver.sees("CandyPopupUI"));
    EXPECT_FALSE(play.use<MessageBox>().isVisible()) << "no error lies over the offer";
}

TEST(Fields, WhoIsAboutToHarvestPaysNothingForACropThatHasJustWithered) {
    Gardener play(R"([{"x": 4, "y": 4, "state": "beared", "cropTypeId": 104}])");
    play.tapField(0);
    const auto& card = play.use<FieldStateInfoPopupMediator>();
    const engine::Node& button = card.layout().at("fw_QVN_slot_right_btn");
    // Harvesting and reviving share this button. When the crop withers under the player's finger,
    // a tap meant for the free harvest would pay candy.
    const engine::Point there = button.toWorld(button.box().center());
    play.wait(1);
    EXPECT_FALSE(play.engine.touches().ignores(there));
    play.run("clock 200000");
    play.until([&] { return card.layout().isVisible("fw_QVN_slot_wither_icon"); });
    // At the moment the button changes its meaning it ignores touches, and half a second later it
    // takes them again.
    EXPECT_TRUE(play.engine.touches().ignores(there));
    play.wait(0.5);
    EXPECT_FALSE(play.engine.touches().ignores(there));
}

TEST(Fields, AGrowingCropIsNotClearedWithoutCandy) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "growing", "cropTypeId": 107}])", "[[8, 0]]");
    play.tapField(0);
    play.run("tap FieldStateInfoPopupUI/fw_QVN_slot_left_btn");
    // The player is asked first, and the lack of candy is told only after the yes. The crop must
    // still be growing then.
    play.answerYes();
    EXPECT_TRUE(play.says("LACK_CASH"));
    EXPECT_EQ(play.mode(), DEFAULT);
    EXPECT_EQ(play.field(0).state, FieldState::GROW);
}

TEST(Fields, ALongPressPicksOneUpAndItStaysOnlyWhereThereIsRoom) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 5, "y": 3}])");
    play.press(play.at(4, 4), 1);
    ASSERT_EQ(play.mode(), EDIT_MODE);
    // Moves the field from (3, 3) to (4, 3), where it overlaps the one at (5, 3). OK then keeps
    // the field in hand and shows the banner until it is dragged to a free place.
    play.driver.drag(play.at(4, 4), play.at(5, 4));
    const std::string banner = play.use<LocalizeManager>().getString("UF_SELECT_FREE_PLACE");
    play.run(OK);
    EXPECT_TRUE(play.shows(banner));
    play.driver.drag(play.at(5, 4), play.at(5, 6));
    EXPECT_FALSE(play.shows(banner));
    play.driver.drag(play.at(5, 6), play.at(5, 4));
    // Going on to the next field while this one overlaps gives up the move, so it returns to (3,
    // 3).
    play.run("tap FieldStateInfoPopupUI/nextButton");
    EXPECT_EQ(play.farm().getPlantPosition(0), TilePosition(3, 3));

    play.driver.drag(play.at(6, 4), play.at(6, 6));
    play.run("tap MainUI/fwQVN_exitEditMode_btn", "wait 2");
    // A new login loads the fields from the server, which shows that the second move was saved
    // there and not just drawn.
    play.login();
    EXPECT_EQ(play.placeOf(1), TilePosition(5, 5));
}

TEST(Fields, ARefusedMoveIsUndone) {
    Gardener play(R"([{"x": 3, "y": 3}, {"x": 7, "y": 7}])");
    // This is a copy: the server moves field 1 to (3, 5), while the game still believes that place
    // to be free and lets field 0 be dropped there.
    FieldRecord inTheWay = play.field(1);
    inTheWay.x = 3;
    inTheWay.y = 5;
    ASSERT_TRUE(play.ask(MoveSlotCmd(inTheWay)).ok());
    play.press(play.at(4, 4), 1);
    play.driver.drag(play.at(4, 4), play.at(4, 6));
    play.run(OK, "wait 2");
    EXPECT_TRUE(play.says("CANNOT_SLOT_MOVE_TXT"));
    EXPECT_EQ(play.placeOf(0), TilePosition(3, 3));
    // Both the record and the field drawn on the farm have to go back.
    EXPECT_EQ(play.farm().getPlantPosition(0), TilePosition(3, 3));
}

TEST(Fields, OneThatRipensWhileItIsDraggedKeepsItsNewPlace) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "growing", "cropTypeId": 102, "passUpdatedAt": 28}])");
    play.press(play.at(4, 4), 1);
    play.driver.drag(play.at(4, 4), play.at(4, 6));
    // Makes sure that the crop ripens after the drag. The farm then redraws the field, and must
    // take the place where it was dragged, not the one in the record.
    ASSERT_EQ(play.field(0).state, FieldState::GROW);
    play.until([&] { return play.field(0).state == FieldState::BEARED; });
    EXPECT_EQ(play.farm().getPlantPosition(0), TilePosition(3, 5));
}

TEST(Fields, ARefusedPurchaseCostsNothingAndTheNextIsOfferedWhileGoldLasts) {
    Gardener play("[]");
    const int price = play.use<EnvironmentData>().settings.fieldPrice;
    const auto gold = play.items(MONEY);
    play.use<InputModeProxy>().update(MAKE_SLOT, common::FIELD_TYPE_GOLD);
    play.run(OK, "wait 2");
    EXPECT_EQ(play.use<CurrentFieldListProxy>().getListN(), 1);
    // The mode goes on after a purchase as long as there is gold, with the next field ready to be
    // placed.
    ASSERT_EQ(play.mode(), MAKE_SLOT);
    play.driver.tap(play.at(2, 7));
    EXPECT_EQ(play.farm().getPlantPosition(Lanholm::GHOST), TilePosition(1, 6));

    // The field just bought is put, on the server alone, where the next one is about to go, so the
    // second purchase is refused there.
    FieldRecord inTheWay = play.use<CurrentFieldListProxy>().getList().front();
    inTheWay.x = play.farm().getPlantPosition(Lanholm::GHOST)->x;
    inTheWay.y = play.farm().getPlantPosition(Lanholm::GHOST)->y;
    ASSERT_TRUE(play.ask(MoveSlotCmd(inTheWay)).ok());
    play.run(OK, "wait 2");
    EXPECT_EQ(play.items(MONEY), gold - price);
    // The amount shown is kept apart from the amount owned, and the refusal must leave it lowered
    // by one price only.
    EXPECT_EQ(play.use<ItemListProxy>().getShowMoney(), gold - price);
}

TEST(Fields, OneBoughtWithCandyIsSoldAfterAWarning) {
    Gardener play(R"([{"x": 3, "y": 3, "fieldTypeId": 1, "state": "growing", "cropTypeId": 102}])");
    play.run("menu edit");
    play.tapField(0);
    play.run("tap FieldStateInfoPopupUI/sellButton");
    EXPECT_TRUE(play.says("WARNING_SELL_CASHSLOT"));
    play.run("clock 60", "wait 2"); // the crop ripens behind the question
    // Two questions, the warning about a field bought with candy and then the sale itself. Neither
    // may be lost because the crop has ripened meanwhile.
    play.answerYes();
    play.answerYes();
    play.wait(2);
    EXPECT_FALSE(play.farm().getSlot(0));
    EXPECT_EQ(play.items(MONEY), 1000 + play.use<EnvironmentData>().settings.cashFieldSellPrice);
}

TEST(Fields, OneThatIsTappedWhileItRipensKeepsItsSize) {
    Gardener play(R"([{"x": 3, "y": 3, "state": "growing", "cropTypeId": 102, "passUpdatedAt": 28}])");
    const auto field = play.farm().getSlot(0);
    // Goes on frame by frame until the ripening animation has changed the size, so that the tap
    // falls in the middle of it. If the tap's own animation took that size for the normal one, the
    // field would end up smaller or larger than 1.
    while (field->scaleY() == 1)
        play.driver.wait(engine::Engine::FRAME); // it is drawn in, and then springs up
    play.tapField(0);
    play.wait(2);
    EXPECT_EQ(field->scaleY(), 1);
}

TEST(Fields, OneBehindAHouseCanBeTapped) {
    Farmer play(
        R"({"pets": [], "fields": [{"x": 4, "y": 4}], "decos": [{"decoTypeId": 1, "x": 6, "y": 6}]})");
    // The building stands nearer to the viewer, but where it leaves the field in sight the tap
    // belongs to the field and opens the shop for seeds.
    play.driver.tap(play.at(4, 4));
    EXPECT_EQ(play.mode(), InputModeProxy::SHOP_PLANT_WINDOW);
}
