/*
 * Plays through the pet diary by tapping as a player would, then checks that the screen, the
 * game's own lists and the server agree. A Shepherd starts a game from a JSON plan with the diary
 * already open, and its helpers tap rows, answer questions and read the list. The farm tab and the
 * stock tab share one list component, so a test has to switch tabs before it taps a stocked pet.
 * Some refusals are also checked by sending the command straight to the server with ask, past the
 * game's own checks. The last test uses the same set-up for the collection book.
 */
#include "Play.h"
#include "common/records/Item.h"
#include "common/records/types/Item.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/hud/MainUI.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetStockCommands.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/ListView.h"
#include "game/ui/MessageBox.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowScrollList.h"

using namespace game;
using namespace common::ItemType;

namespace {

// YES answers a question and OK closes a notice. They are different buttons of the same message
// box, so one can't stand in for the other.
constexpr const char* YES = "tap MessageBoxUI/FW_MessageBox_ok";
constexpr const char* OK = "tap MessageBoxUI/FW_MessageBox_confirm";
constexpr const char* STOCK_TAB = "tap MainUI/fw_QVNButton4";
constexpr const char *SEE = "seeSheepBtn", *STOCK = "FW_diary_sheepSlot_enableBtn",
                     *TAKE = "fw_QVN_diart_button", *SELL = "sellSheepBtn", *RENAME = "fw_QVN_renamePetBtn";

// A player who has the diary open. Their pets count from 0.
struct Shepherd : Play {
    // The argument is the inside of the "pets" array: JSON objects parted by commas, without the
    // brackets. The place in it is the pet's id, so the first object is pet(0). The items are
    // pairs of type and amount: MONEY starts at 0 and CASH at 20, and the sums in the tests below
    // build on that.
    explicit Shepherd(const std::string& pets)
        : Play(R"({"level": 10, "user": {"petInvenNum": 2}, "items": [[6, 0], [8, 20]],
                   "decos": [{"decoTypeId": 3, "x": 1, "y": 1}], "questsDone": [1000, 2], "pets": [)" +
               pets + "]}") {
        run("menu diary", "wait 1");
    }

    // Rows count from 1, from the top.
    void tapInRow(int row, const char* button) {
        // The list numbers its slots from the bottom, and a negative index counts back from the
        // end, so "#-1" is the top row and "#-2" the one below it.
        run("tap MainUI/FW_diary_mySheepList#-" + std::to_string(row) + "/" + button, "wait 1");
    }
    void agree() { run(YES, "wait 2"); }
    void rename(const std::string& name) {
        // Works on the top row of whichever tab is open. A question comes before the name window,
        // so agree has to run before the text field is tapped, and the field must be tapped before
        // anything is typed.
        tapInRow(1, RENAME);
        agree();
        run("tap ShopPopupUI/FW_Shop_setNamePet_layer", "type " + name);
        run("tap ShopPopupUI/FW_ShopPopup_setName_adopt_btn", "wait 2");
    }

    auto list() { return use<MainUI>().getComponent<Lanholm::UIFlowScrollList>("FW_diary_mySheepList"); }
    // The first letters of the names in the three top rows.
    std::string topRows() {
        std::string letters;
        for (int row = 1; row <= 3; ++row) {
            // Slot numbers rise towards the top: with six slots, rows 1, 2 and 3 are slots 5, 4
            // and 3. At least three rows with a name are needed. The any_cast throws unless extra
            // holds exactly a shared_ptr<Cell>.
            const auto slot = list()->getSlot(list()->getMaxSlotNum() - row);
            letters += std::any_cast<std::shared_ptr<Cell>>(slot->extra)
                           ->getComponent("FW_diary_sheepSlot_name")
                           ->text()[0];
        }
        return letters;
    }
    // This looks only among the pets of the farm, and stocked() only among those in the stock. The
    // result is null when the pet is not in that list, so a test that dereferences it must know
    // where the pet is at that moment.
    const PetRecord* pet(int id) { return use<OwnerPetListProxy>().getPet(id); }
    const PetRecord* stocked(int id) { return use<OwnerStockPetListProxy>().getPet(id); }
    bool isSelected(int id) {
        // The pointer is null while no pet is selected, and then the pet is not looked up at all.
        // Otherwise pet(id) must be in the farm's list.
        const auto* key = use<SelectedObjectProxy>().getSelected<Lanholm::PetKey>();
        return key && *key == makePetId(*pet(id));
    }
};

}

TEST(Diary, APetGoesIntoTheStockAndComesBack) {
    Shepherd play(R"({"name": "Ann", "adult": true, "quality": 5}, {"name": "Bea", "adult": true})");
    // The key is taken while Ann is still on the farm, so that the later checks don't need her
    // record from a list she has left.
    const auto ann = makePetId(*play.pet(0));
    play.tapInRow(1, STOCK);
    play.agree();
    EXPECT_TRUE(play.says("ADD_PETINVENTORY_TXT", "Ann"));
    EXPECT_EQ(play.list()->getMaxSlotNum(), 1);
    EXPECT_FALSE(play.app.farm().getPet(ann));

    // The notice is closed first, because it lies over the tab button.
    play.run(OK, STOCK_TAB);
    play.tapInRow(1, TAKE);
    play.agree();
    EXPECT_TRUE(play.says("PETINVENROTY_RETURNPET_TXT", "Ann"));
    EXPECT_TRUE(play.app.farm().getPet(ann));
    EXPECT_FALSE(play.stocked(0));
}

TEST(Diary, WhatMustNotBeDoneIsRefusedByGameAndServer) {
    // The first pet has quality 1 so that it stands above the plain one: row 1 is then pet 0, the
    // same pet that the server is asked about below.
    const std::string two = R"({"quality": 1}, {})", stocked = R"(, {"inInventory": true})";
    // In turn: the only pet on the farm, a stock whose two places (petInvenNum) are taken, a pet
    // that is eating, and a farm too crowded to take one back.
    const struct {
        std::string pets;
        const char *button, *text;
    } CASES[] = {
        {"{}", STOCK, "CANNOT_SELL_LAST_PET"},
        {two + stocked + stocked, STOCK, "PETINVENTORY_FULL_TXT"},
        {R"({"adult": true, "quality": 1, "state": "eat", "lastFeedCrop": 107}, {})", STOCK,
         "ADD_BUSYPET_PETINVENTORY_TXT"},
        {R"({"inInventory": true}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {})", TAKE,
         "OVER_POPULATION_WARNNING"},
    };
    for (const auto& refused : CASES) {
        SCOPED_TRACE(refused.text);
        Shepherd play(refused.pets);
        // This compares addresses, not text. It works because the table holds the TAKE pointer
        // itself; a literal with the same words might not compare equal.
        const bool takes = refused.button == TAKE;
        if (takes) play.run(STOCK_TAB);
        play.tapInRow(1, refused.button);
        play.agree();
        EXPECT_TRUE(play.says(refused.text));
        // The same step is now sent without the game in between, so the server has to refuse it by
        // its own rules.
        EXPECT_FALSE(
            (takes ? play.ask(TakePetCmd(*play.stocked(0))) : play.ask(StockPetCmd(*play.pet(0)))).ok());
    }
}

TEST(Diary, ARefusalOfTheServerIsNoSuccess) {
    Shepherd play(R"({"name": "Ann", "quality": 1}, {"name": "Bea"})");
    // Only the server knows of this. The game still lists two pets, so its own check for the last
    // pet lets Ann through and the refusal has to come from the server.
    ASSERT_TRUE(play.ask(StockPetCmd(*play.pet(1))).ok()); // behind the game's back: Ann is the last
    play.tapInRow(1, STOCK);
    play.agree();
    ASSERT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_FALSE(play.says("ADD_PETINVENTORY_TXT", "Ann"));
    // A command that fails has to release the launcher just as one that succeeds.
    EXPECT_FALSE(play.use<CommandLauncher>().isBusy());
    play.run(OK, "wait 1");
    EXPECT_FALSE(play.use<MessageBox>().isVisible());
    EXPECT_TRUE(play.shows("Ann"));
}

TEST(Diary, ATrainedPetIsSoldAfterAllItsQuestions) {
    Shepherd play(R"({"name": "Ann", "adult": true, "inInventory": true, "charmBattleLevel": 2}, {})");
    // The price is read before the sale, while the pet is still in the stock. As MONEY starts at
    // 0, the server's total at the end must be exactly this price.
    const int price = play.use<EnvironmentData>().typeOf(*play.stocked(0))->sellPrice.at(0).amount;
    play.run(STOCK_TAB);
    // The list holds pet ids as text. With "0" in it Ann can't be sold; with "1" it names the
    // other pet, and the same button leads on to the sale.
    play.use<CharmBattlePetInfoListProxy>().update({.petList = "0"});
    play.tapInRow(1, SELL);
    EXPECT_TRUE(play.says("CHARM_BATTLE_DIARY_PET"));
    play.use<CharmBattlePetInfoListProxy>().update({.petList = "1"});
    play.run(OK);

    // Each answer brings up the next step, so the order is fixed: the price list, a first
    // question, the warning that names level 2, the sale message with its own button, and a last
    // question.
    play.tapInRow(1, SELL);
    play.run("tap BuyPriceListUI/FW_ShopPopup_buyBtn", "wait 1");
    play.agree();
    EXPECT_TRUE(play.says("TXT_SELLPET_CHECK_LEVEL", "2"));
    play.agree();
    play.run("tap ShopPopupUI/sellPet_msg_btn1", "wait 1");
    play.agree();
    EXPECT_TRUE(play.says("PETINVENROTY_SELLPET_COMPLETE"));
    EXPECT_FALSE(play.shows("Ann"));
    EXPECT_EQ(play.serverItems(MONEY), price);
}

TEST(Diary, ABoughtSlotShowsAtOnce) {
    Shepherd play("{}");
    play.run(STOCK_TAB);
    // Two places belong to the player, so row 3 is the one on offer, and its button buys instead
    // of taking a pet out. Afterwards there are three places and a new offer, which makes 4 rows.
    // The price is 20 - 5 = 15.
    play.tapInRow(3, TAKE);
    play.agree();
    EXPECT_EQ(play.list()->getMaxSlotNum(), 4);
    EXPECT_EQ(play.serverItems(CASH), 5);
}

TEST(Diary, TheFirstRenamingIsFreeAndARefusedNameCostsNothing) {
    Shepherd play(R"({"name": "A", "renameFree": 1})");
    // In URL-encoded text "&" parts fields and "+" stands for a space, so this name comes back
    // whole only if it is carried to the server and back unaltered.
    play.rename("An&n+");
    EXPECT_TRUE(play.shows("An&n+"));
    // The tag over the pet on the farm is a node of its own and has to be renamed along with the
    // diary row.
    EXPECT_EQ(play.app.farm().getPet(makePetId(*play.pet(0)))->findTagged(Lanholm::PET_NAME_TAG)->text(),
              "An&n+");
    EXPECT_EQ(play.serverItems(CASH), 20);

    // The verdict on an eleven-letter name is read from isAvailableName in the answer, not from
    // ok().
    EXPECT_FALSE(play.ask(RenamePetCmd(*play.pet(0), "elevenchars")).get<bool>("isAvailableName"));
    // The one free renaming is used up, so this one costs 3 and leaves 20 - 3 = 17. The two direct
    // requests around it are refused and take nothing.
    play.rename("e");
    EXPECT_FALSE(play.ask(FreeRenamePetCmd(*play.pet(0), "Bea")).ok());
    EXPECT_EQ(play.serverItems(CASH), 17);
}

TEST(Diary, AStockedPetShowsItsNewName) {
    Shepherd play(R"({"name": "A", "inInventory": true}, {})");
    play.run(STOCK_TAB);
    play.rename("Anne");
    EXPECT_TRUE(play.shows("Anne"));
}

TEST(Diary, BothListsReadInTheSameOrder) {
    // Builds three pets whose order in the plan, B C A, is neither that of their names nor that of
    // their quality, so a list that isn't sorted can't pass. The text in where is added to each of
    // them, which gives the same three for the farm and for the stock.
    const auto flock = [](const std::string& where) {
        return R"({"name": "B", "adult": true, "quality": 3)" + where +
               R"(}, {"name": "C", "adult": true, "quality": 1)" + where +
               R"(}, {"name": "A", "adult": true, "quality": 2)" + where + "}";
    };
    Shepherd play(flock("") + "," + flock(R"(, "inInventory": true)"));
    // The highest quality comes first: B has 3, A has 2 and C has 1.
    EXPECT_EQ(play.topRows(), "BAC");
    play.run(STOCK_TAB, "wait 1");
    EXPECT_EQ(play.topRows(), "BAC");
    play.run("tap MainUI/diary_sort_name", "wait 1");
    EXPECT_EQ(play.topRows(), "ABC");
    // The order was chosen on the stock tab, and the farm tab must follow it.
    play.run("tap MainUI/fw_shopPetBtn", "wait 1");
    EXPECT_EQ(play.topRows(), "ABC");
}

TEST(Diary, KeepsItsScrollPlaceUntilTheExitButton) {
    Shepherd play("{}, {}, {}, {}, {}, {}, {}, {}");
    play.tapInRow(6, STOCK);
    // Read while the question is open, before the pet leaves and the list gets shorter.
    const int place = play.list()->getScrollIndex();
    play.agree();
    play.run(OK);
    // Leaves the diary by a change of mode instead of its exit button, which is the case where the
    // place must be kept.
    play.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    play.run("wait 1", "menu diary", "wait 1");
    EXPECT_EQ(play.list()->getScrollIndex(), place);
    play.run("tap MainUI/fwQVN_exitEditMode_btn", "wait 1", "menu diary", "wait 1");
    // As slots are numbered from the bottom, a greater index means nearer the top: the exit button
    // has made the list forget its place.
    EXPECT_GT(play.list()->getScrollIndex(), place);
}

TEST(Diary, GoingToSeeLeadsToWhereThePetStands) {
    // The quality keeps pet 0 in row 1 and pet 1 in row 2. The second pet is on the farm of user
    // 1.
    Shepherd play(R"({"adult": true, "quality": 2},
                     {"adult": true, "quality": 1, "currentUserId": 1})");
    EXPECT_TRUE(play.shows(": MIA"));
    play.tapInRow(2, STOCK);
    EXPECT_TRUE(play.says("ADD_PET_NOT_IN_MY_FARM_PETINVENTORY_TXT"));
    play.run(OK);
    play.tapInRow(2, SEE);
    play.wait(5);
    // Going to see this pet means travelling: the other farm has to load before the pet there can
    // be selected, hence the long wait.
    EXPECT_EQ(play.use<CurrentFarmInfoProxy>()->userId, 1);
    EXPECT_TRUE(play.isSelected(1));

    const auto openDiary = [&] {
        // The selection is emptied first, so that a pet found selected later can only have been
        // selected by the next tap on SEE.
        play.use<SelectedObjectProxy>().setSelectedObject({});
        play.use<InputModeProxy>().update(InputModeProxy::SHEPHERD_DIARY_SHEEP);
        play.wait(1);
    };
    openDiary();
    // Now it is the other way round: the pet is at home and the player is away. This refusal has a
    // text of its own, different from the one for a pet that is away.
    play.tapInRow(1, STOCK);
    EXPECT_TRUE(play.says("ADD_PET_NOT_AT_MY_FARM_PETINVENTORY_TXT"));
    play.run(OK);
    play.tapInRow(1, SEE);
    play.run("wait 5", "farm");
    EXPECT_TRUE(play.use<CurrentFarmInfoProxy>().isMyFarm());
    openDiary();
    play.tapInRow(1, SEE);
    EXPECT_TRUE(play.isSelected(0));
}

TEST(Diary, ThePetCardShowsTheYieldAndLeadsHere) {
    Shepherd play(R"({"adult": true})");
    const auto& data = play.use<EnvironmentData>();
    // The expected name is looked up in the game data, from the pet's type to its first harvest
    // item to that item's name, so it follows any change of the data.
    const auto wool = data.typeOf(*play.pet(0))->dropItem.harvest.at(0).itemId;
    play.tapInRow(1, SEE);
    play.run("tap PetStateInfoPopupUI/viewcrops_btn", "wait 1");
    EXPECT_TRUE(play.shows(data.itemTypeList.find(wool)->name));
    play.run("tap SheepCropsPopupUI/close_btn", "tap PetStateInfoPopupUI/sheepinventory_btn", "wait 1");
    EXPECT_TRUE(play.driver.sees("MainUI/ShepherdDiarySheep"));
    EXPECT_FALSE(play.driver.sees("PetStateInfoPopupUI"));
}

TEST(Diary, AReplayedSceneEndsOnTheSceneTab) {
    Shepherd play("{}");
    play.run("tap MainUI/flinst345", "tap MainUI/fw_diary_eventScene_ReviewList#0/FW_settingList_on_btn");
    // Exactly two scenes may play: with a third one EffectPopup would still be in sight below.
    for (int scene = 0; scene < 2; ++scene) // the one that asks, and the one that thanks
        play.run("until EffectPopup/eventSkipButton", "tap EffectPopup/eventSkipButton", "wait 3");
    EXPECT_FALSE(play.driver.sees("EffectPopup"));
    EXPECT_TRUE(play.driver.sees("MainUI/ShepherdDiaryEventScene"));
}

TEST(CollectionBook, CountsEachBreedOnceAndOpensOnlyBegunFamilies) {
    // Two pets of type 1 and one of type 2 make two breeds, and the stocked one counts as well.
    // The total after the slash comes from the game data.
    Shepherd play(R"({"petTypeId": 1}, {"petTypeId": 1}, {"petTypeId": 2, "inInventory": true})");
    play.run("tap MainUI/fw_QVNButton5", "wait 1");
    EXPECT_TRUE(
        play.shows("2 /" + std::to_string(play.use<PetTypeInfoProxy>().getPetCountByCollectionClass(1))));
    // Rows count from the end here too: "#-1" is the family just begun, and "#-2" one without a
    // pet. Its button can't be tapped, which the driver reports by throwing.
    EXPECT_THROW(play.run("tap MainUI/FW_PetCollection_list#-2/flButton1"), engine::Driver::Failure);
    play.run("tap MainUI/FW_PetCollection_list#-1/flButton1", "wait 1");
    EXPECT_TRUE(play.shows("1/1"));
    play.run("tap PetCollectionWindow/flButton1");
    EXPECT_FALSE(play.driver.sees("PetCollectionWindow"));
}
