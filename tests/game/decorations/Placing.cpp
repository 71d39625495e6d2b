/*
 * Plays the placing, moving, storing, selling and finishing of decorations through the game's own
 * interface and checks what is left on the farm. Decorator starts a level 20 player from a piece
 * of JSON; its place() puts a ghost in the player's hand, and scripted taps and drags then
 * confirm, turn or drop it. Results are read in two places: the record in CurrentDecoListProxy and
 * the position shown by the farm. The refusal tests first change the server through ask(), which
 * leaves the client's list as it was, so the client goes on to send a request that must fail.
 */
#include "Farmer.h"
#include "game/features/decorations/DecoStateInfoPopupMediator.h"
#include "game/features/inventory/TempInvenListProxy.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"

using namespace game;
using namespace common::ItemType;
using common::DecoState;
using common::InvenType;
using Lanholm::TilePosition;
using enum InputModeProxy::Mode;

namespace {

constexpr const char* OK = "tap DecoStateInfoPopupUI/okButton";
constexpr const char* TURN = "tap DecoStateInfoPopupUI/rotateButton";
constexpr const char* STORE = "tap DecoStateInfoPopupUI/invenButton";
constexpr const char* LEAVE = "tap MainUI/fwQVN_exitEditMode_btn";
constexpr int HUT = 1, FENCE = 11, TREE = 31, FLOWERS = 41;

struct Decorator : Farmer {
    // The plan is the inside of a JSON object without its braces. It follows a comma, so it must
    // not be empty, and level and fields are already given.
    explicit Decorator(const std::string& plan)
        : Farmer(R"({"level": 20, "fields": [], )" + plan + "}") {}

    CurrentDecoListProxy& decos() { return use<CurrentDecoListProxy>(); }
    // The result of find is dereferenced unchecked, so the id must be on the current farm.
    const DecoRecord& deco(int id) { return *decos().find(id); }
    void edit(int id) { run("menu edit", "wait 1", "tap object deco " + std::to_string(id), "wait 0.2"); }
    // Enters a placing mode directly, without going through a shop or inventory window. The ghost
    // has no position of its own here; the farm picks one, which tests read back with
    // getDecoPosition(GHOST). The wait lets the popup with its buttons appear before anything is
    // tapped.
    void place(InputModeProxy::Mode mode, int decoTypeId) {
        DecoRecord ghost;
        ghost.decoTypeId = decoTypeId;
        ghost.userId = account.userId;
        ghost.farmId = use<OwnerFarmInfoProxy>()->farmId;
        use<InputModeProxy>().update(mode, ghost);
        wait(1);
    }
    // The point is worked out once. Later presses land on the same spot of the screen even when
    // the popup has moved or closed by then, as a finger tapping on would.
    engine::Point tick() {
        return use<DecoStateInfoPopupMediator>().layout().at("okButton").toWorld({20, 20});
    }
};

}

// The 25 pays for two fences but not for a third, so the second OK ends the mode and leaves no
// ghost. TURN is tapped once, before the first OK, yet the last fence also has direction 1: the
// next ghost inherits the turn.
TEST(Decorations, CopiesArePlacedTurnedAlikeWhileTheGoldLasts) {
    Decorator play(R"("pets": [], "decos": [], "items": [[6, 25]])");
    play.place(DECO_BUY_POSITION_SELECT, FENCE);
    const TilePosition start = *play.farm().getDecoPosition(Lanholm::GHOST);
    play.driver.drag(play.at(start.x, start.y), play.at(2, 3));
    play.run(TURN, OK, "wait 1", OK, "wait 1");
    EXPECT_EQ(play.mode(), DEFAULT);
    EXPECT_FALSE(play.farm().getDeco(Lanholm::GHOST));
    ASSERT_EQ(play.decos().getListN(), 2);
    const DecoRecord& first = play.decos().getList().front();
    EXPECT_EQ(TilePosition(first.x, first.y), TilePosition(2, 3));
    EXPECT_EQ(play.decos().getList().back().direction, 1);
}

TEST(Decorations, AnImpatientTapBuysNoSecondOne) {
    Decorator play(R"("pets": [], "decos": [], "items": [[6, 9000]])");
    play.place(DECO_BUY_POSITION_SELECT, FENCE);
    const engine::Point tick = play.tick();
    play.run("network late 0.9");
    for (int taps = 0; taps < 3; ++taps) play.press(tick, 0.4); // the answer comes before the last
    play.wait(2);
    EXPECT_EQ(play.decos().getListN(), 1u);
    EXPECT_TRUE(play.farm().getDeco(Lanholm::GHOST)) << "the next is offered";
}

// Both types get the same rhythm, one press every 0.05 + 0.45 = 0.5. That is slow enough to count
// as a second purchase for the tree, but the hut must not be bought twice by it.
TEST(Decorations, ASlowDoubleClickBuysASecondTreeButNoSecondHouse) {
    // The first pair is spelled out because it fixes the element type of the list; {HUT, 1u} is
    // then converted to it.
    for (const auto& [type, bought] : {std::pair{TREE, 2u}, {HUT, 1u}}) {
        Decorator play(R"("pets": [], "decos": [], "items": [[6, 90000]])");
        play.place(DECO_BUY_POSITION_SELECT, type);
        const engine::Point tick = play.tick();
        for (int taps = 0; taps < 2; ++taps) {
            play.press(tick, 0.05);
            play.wait(0.45);
        }
        play.wait(2);
        EXPECT_EQ(play.decos().getListN(), bought) << type;
    }
}

TEST(Decorations, TheNextFromTheInventoryTakesATapAtOnce) {
    // Five are in store for four taps, so a missing fence cannot be blamed on an empty inventory.
    Decorator play(R"("pets": [], "decos": [], "storedDecos": [[11, 5]])");
    // Has to be set before place(), which does not say which slot the decoration comes from.
    play.use<InventoryStateProxy>().slotBeingPlaced = 1;
    play.place(DECO_MOVE_POSITION_SELECT, FENCE);
    const engine::Point tick = play.tick();
    for (int taps = 0; taps < 4; ++taps) {
        play.press(tick, 0.05);
        play.wait(0.65);
    }
    play.wait(1);
    EXPECT_EQ(play.decos().getListN(), 4);
}

TEST(Decorations, ATapChoosesThePlaceOfAPurchase) {
    Decorator play(R"("pets": [], "decos": [{"decoTypeId": 41, "x": 4, "y": 4}])");
    play.farm().getGameObjectLayer()->setPosition({900, 900}); // the player looks at the village
    play.place(DECO_BUY_POSITION_SELECT, FENCE);
    EXPECT_TRUE(play.farm().isPickUpObjectPlaceable()) << "on the farm";
    play.farm().showCity();
    // Gives the ghost's place after the tap, or nullopt when the tap has left no ghost on the
    // farm.
    const auto tap = [&](int x, int y) {
        play.driver.tap(play.at(x, y));
        return play.farm().getDecoPosition(Lanholm::GHOST);
    };
    EXPECT_EQ(tap(6, 5), TilePosition(6, 5));
    // A tap on an occupied tile takes the ghost away but does not end the purchase, so the mode is
    // checked next.
    EXPECT_EQ(tap(4, 4), std::nullopt) << "something stands there";
    EXPECT_EQ(play.mode(), DECO_BUY_POSITION_SELECT);
    EXPECT_EQ(tap(4, 4), TilePosition(3, 4)) << "the next tap brings it back, as near as may be";
    EXPECT_EQ(tap(3, 6), TilePosition(3, 6));
    // The label belongs to the popup, so this tap must not reach the farm beneath it and move the
    // ghost.
    play.driver.tap(play.use<DecoStateInfoPopupMediator>().layout().at("decoNameLabel").toWorld({9, 9}));
    EXPECT_EQ(play.farm().getDecoPosition(Lanholm::GHOST), TilePosition(3, 6)) << "beside the bar's buttons";
    play.run("tap MainUI/fwQVN_exitEditMode_btn2");
    EXPECT_EQ(play.mode(), DEFAULT);
}

TEST(Decorations, OneInHandStaysThereWhateverItsRecordGoesThrough) {
    Decorator play(R"("pets": [], "items": [[8, 99]], "decos": [
        {"decoTypeId": 41, "x": 0, "y": 0}, {"decoTypeId": 4, "x": 4, "y": 4, "state": "building"}])");
    play.edit(1);
    play.driver.drag(play.at(0, 0), play.at(1, 0));
    play.run(OK, "wait 2");
    // This second drag is never confirmed with OK. Leaving edit mode has to save it, or decoration
    // 1 would be back at (1, 0) after the login.
    play.driver.drag(play.at(1, 0), play.at(2, 0));
    play.run(LEAVE, "wait 2");

    play.run("tap object deco 2", "wait 0.5", TURN);
    // It is seized at (5, 5), not at its own tile (4, 4), so the drag counts as an offset: one to
    // the right gives (5, 4).
    play.driver.drag(play.at(5, 5), play.at(6, 5));
    // Sends the unchanged record through the list, as an answer would while the player still holds
    // the decoration. Neither the drag nor the turn may be lost by it.
    play.decos().updateList({play.deco(2)});
    play.run("tap DecoStateInfoPopupUI/cashButton");
    play.answerYes();
    play.wait(6);
    play.login();
    EXPECT_EQ(play.farm().getDecoPosition(1), TilePosition(2, 0)) << "dragged on after the tick";
    EXPECT_EQ(play.farm().getDecoPosition(2), TilePosition(5, 4)) << "finished where it was dragged to";
    EXPECT_EQ(play.deco(2).direction, 1);
}

TEST(Decorations, AFriendsThatItsOwnerMovesMeanwhileIsNotMovedBack) {
    Decorator play(R"("pets": [], "decos": [{"decoTypeId": 41, "x": 4, "y": 4}], "others": [{"link": "accept",
        "user": {"externalId": "mina"}, "decos": [{"decoTypeId": 41, "x": 0, "y": 0}]}])");
    play.run("visit mina", "wait 6");
    play.press(play.at(0, 0), 1);
    ASSERT_TRUE(play.driver.sees("DecoStateInfoPopupUI"));
    DecoRecord moved = play.decos().getList().front();
    moved.x = 6;
    play.decos().updateList({moved});
    EXPECT_EQ(play.farm().getDecoPosition(moved.decoId), TilePosition(6, 0));
    // Closing the popup must not send the old place back, so no command may be at work afterwards.
    play.run("tap DecoStateInfoPopupUI/touchedLayerForBackground");
    EXPECT_EQ(play.use<CommandLauncher>().workingCount(), 0);
}

TEST(Decorations, ARefusedPurchaseKeepsItsGhost) {
    Decorator play(R"("pets": [], "decos": [{"decoTypeId": 41, "x": 0, "y": 0}])");
    play.place(DECO_BUY_POSITION_SELECT, FENCE);
    const auto ghost = play.farm().getDeco(Lanholm::GHOST);
    // The server moves decoration 1 onto the ghost's tile while the client still believes the tile
    // free. The purchase is therefore sent, and refused.
    DecoRecord inTheWay = play.deco(1);
    inTheWay.x = play.farm().getDecoPosition(Lanholm::GHOST)->x;
    inTheWay.y = play.farm().getDecoPosition(Lanholm::GHOST)->y;
    ASSERT_TRUE(play.ask(MoveDecoCmd(inTheWay, false)).ok());
    play.run(OK, "wait 1");
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_EQ(play.mode(), DECO_BUY_POSITION_SELECT);
    EXPECT_EQ(play.farm().getDeco(Lanholm::GHOST), ghost);
}

TEST(Decorations, ARefusedMoveUndoesPlaceAndTurn) {
    Decorator play(
        R"("pets": [], "decos": [{"decoTypeId": 41, "x": 4, "y": 4}, {"decoTypeId": 41, "x": 0, "y": 0}])");
    DecoRecord inTheWay = play.deco(2);
    inTheWay.x = 4;
    inTheWay.y = 6;
    ASSERT_TRUE(play.ask(MoveDecoCmd(inTheWay, false)).ok());
    play.press(play.at(4, 4), 1);
    play.driver.drag(play.at(4, 4), play.at(4, 6));
    play.run(TURN, LEAVE);
    // The record changes before the server has answered. This line needs to run without a wait,
    // since the refusal sets y back to 4.
    EXPECT_EQ(play.deco(1).y, 6);
    play.wait(2);
    EXPECT_EQ(play.deco(1).y, 4);
    EXPECT_EQ(play.deco(1).direction, 0);
    EXPECT_EQ(play.farm().getDecoPosition(1), TilePosition(4, 4));
}

TEST(Decorations, ARefusedSalePutsItBackAndPaysNothing) {
    Decorator play(R"("pets": [], "decos": [{"decoTypeId": 41, "x": 4, "y": 4}])");
    const auto gold = play.items(MONEY);
    // The client does not learn of this change and still shows the decoration, so the sale can be
    // tried and is turned down.
    ASSERT_TRUE(play.ask(MoveDecoCmd(play.deco(1), true)).ok());
    play.press(play.at(4, 4), 1);
    play.driver.drag(play.at(4, 4), play.at(4, 6));
    ASSERT_EQ(play.farm().getDecoPosition(1), TilePosition(4, 6));
    play.run("tap DecoStateInfoPopupUI/sellButton", "wait 0.5", "tap BuyPriceListUI/FW_ShopPopup_buyBtn");
    play.answerYes();
    play.wait(2);
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_EQ(play.farm().getDecoPosition(1), TilePosition(4, 4));
    EXPECT_EQ(play.items(MONEY), gold);
}

TEST(Decorations, OneIsStoredTakenOutAgainAndSold) {
    Decorator play(R"("pets": [], "decos": [{"decoTypeId": 41, "x": 4, "y": 4}])");
    play.edit(1);
    play.run(STORE, "wait 2", LEAVE);
    EXPECT_EQ(play.decos().getListN(), 0);
    ASSERT_EQ(play.use<InventoryListProxy>().getAvailableInventoryItemNum(InvenType::DECO, FLOWERS), 1);

    // The slot is named again because the ghost is to come out of the inventory, where the count
    // then falls from 1 to 0.
    play.use<InventoryStateProxy>().slotBeingPlaced = 1;
    play.place(DECO_MOVE_POSITION_SELECT, FLOWERS);
    play.run(OK, "wait 2");
    EXPECT_EQ(play.mode(), DEFAULT);
    EXPECT_EQ(play.use<InventoryListProxy>().getAvailableInventoryItemNum(InvenType::DECO, FLOWERS), 0);

    const auto gold = play.items(MONEY);
    // Asks for the first decoration instead of id 1, so the test does not depend on the id it has
    // after being taken out.
    play.run("menu edit", "wait 1", "tap object deco first", "tap DecoStateInfoPopupUI/sellButton",
             "wait 0.5", "tap BuyPriceListUI/FW_ShopPopup_buyBtn");
    play.answerYes();
    play.wait(2);
    EXPECT_EQ(play.decos().getListN(), 0);
    EXPECT_GT(play.items(MONEY), gold);
}

TEST(Decorations, StoringAllLeavesTheSheepTheirHouseAndSetsAsideWhatFindsNoSlot) {
    Decorator play(R"("user": {"decoInventorySlotNum": 1},
        "pets": [{"petTypeId": 1}, {"petTypeId": 1}, {"petTypeId": 1}, {"petTypeId": 1}],
        "decos": [{"decoTypeId": 3, "x": 1, "y": 1}, {"decoTypeId": 41, "x": 7, "y": 7},
                  {"decoTypeId": 11, "x": 8, "y": 8}, {"decoTypeId": 21, "x": 9, "y": 9}])");
    play.edit(1);
    // Storing the house alone is refused because of the four sheep. Storing everything later has
    // to respect the same rule without failing as a whole.
    play.run(STORE);
    EXPECT_TRUE(play.says("LACK_POPULATION"));
    play.use<MessageBox>().hide();

    play.run("tap MainUI/AllInInvenDeco_btn");
    play.answerYes();
    play.wait(2);
    EXPECT_TRUE(play.says("TXT_TEMPINVEN_WARNING3"));
    // Two of the four have gone. With a single slot they cannot both be in the inventory, so the
    // fence is found in the temporary list.
    EXPECT_EQ(play.decos().getListN(), 2);
    EXPECT_TRUE(play.use<TempInvenListProxy>().getTempInven(FENCE));
}

TEST(Decorations, NoMoreHousesThanTheFarmAllows) {
    Decorator play(
        R"("pets": [], "items": [[6, 99999]], "decos": [{"decoTypeId": 1, "x": 0, "y": 0}, {"decoTypeId": 1, "x": 0, "y": 7}])");
    play.place(DECO_BUY_POSITION_SELECT, HUT);
    play.run(OK);
    EXPECT_TRUE(play.says("HOUSE_BUILD_COUNT_TXT"));
    // Confirming this message ends the placing, unlike a refusal by the server, which keeps mode
    // and ghost.
    play.run("wait 0.5", "tap MessageBoxUI/FW_MessageBox_confirm");
    EXPECT_EQ(play.mode(), DEFAULT);
}

TEST(Decorations, ABuildingIsFinishedForCandy) {
    Decorator play(
        R"("pets": [], "items": [[8, 99]], "decos": [{"decoTypeId": 4, "x": 3, "y": 3, "state": "building"}])");
    play.run("tap object deco 1", "tap DecoStateInfoPopupUI/cashButton");
    play.answerYes();
    play.until([&] { return play.deco(1).state == DecoState::COMPLETE; });
    // The record is already COMPLETE while still locked, so the lock cannot be used as a sign that
    // the building goes on. The last until waits for its release.
    EXPECT_TRUE(play.decos().isLocked(play.deco(1)));
    EXPECT_LT(play.items(CASH), 99);
    play.until([&] { return !play.decos().isLocked(play.deco(1)); });
}

TEST(Decorations, ARefusedFinishIsNotCelebrated) {
    Decorator play(R"("pets": [], "items": [[8, 12]], "decos": [
        {"decoTypeId": 4, "x": 3, "y": 3, "state": "building"}, {"decoTypeId": 4, "x": 0, "y": 7, "state": "building"}])");
    // Finishing decoration 2 draws on the same 12 candies without the client noticing, so its own
    // attempt on decoration 1 is sent and then refused.
    ASSERT_TRUE(play.ask(SkipDecoBuildCmd(play.deco(2), 9)).ok());
    play.run("tap object deco 1", "tap DecoStateInfoPopupUI/cashButton");
    play.answerYes();
    play.until([&] { return play.use<CommandLauncher>().workingCount() == 0; });
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_EQ(play.deco(1).state, DecoState::BUILDING);
    EXPECT_FALSE(play.decos().isLocked(play.deco(1)));
}

TEST(Decorations, AFinishedBuildingGetsItsSignThoughAnAnswerComesAtThatMoment) {
    Decorator play(R"("pets": [], "decos": [{"decoTypeId": 4, "x": 3, "y": 3, "state": "building"},
                                            {"decoTypeId": 41, "x": 0, "y": 0}])");
    DecoRecord nearlyDone = play.deco(1);
    // Moves the elapsed time forward until 2 remain: with 300 to go, 298 are added.
    nearlyDone.passStateUpdatedAt += play.decos().getRemainTime(nearlyDone) - 2;
    play.decos().updateList({nearlyDone});
    const auto hasSign = [&] { return play.farm().getDeco(1)->findChild("bulidCompletePim") != nullptr; };
    EXPECT_FALSE(hasSign());
    // Forty rounds of 0.1 make 4, so the building is finished about halfway through. Updates for
    // another decoration keep arriving around that moment and must not swallow the sign.
    for (int tenth = 0; tenth < 40; ++tenth) {
        play.decos().updateList({play.deco(2)});
        play.wait(0.1);
    }
    EXPECT_TRUE(hasSign());
}
