/*
 * Crafts bread and changes the breeds of sheep through the recipe screens, from opening a recipe
 * to its costs, waiting time, refusals and detours through the shop. Baker sets up a player who
 * may craft and owns the given items; the tests then tap through the popups and compare the items
 * in the client or on the server. Changing a breed is a random draw on the server, so those tests
 * either repeat it until the wanted result comes or replace the answer. Commands sent through
 * "outside" stand for changes that do not come from the open screen.
 */
#include "Farmer.h"
#include "common/Refusals.h"
#include "common/records/types/Item.h"
#include "engine/Touch.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/crafting/CombinationPopupMediator.h"
#include "game/features/crafting/CraftCommands.h"
#include "game/features/crafting/CraftLists.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetLists.h"
#include "game/model/screen/EffectStateProxy.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/pim/PimObject.h"

using namespace game;
using namespace common::ItemType;

namespace {

// Item ids, as they appear in the plans: [[301, 1], [102, 8]] is one bread recipe and eight wheat.
constexpr int BREAD_RECIPE = 301, WHEAT = 102, BREAD = 401, RAINBOW_RECIPE = 501;
constexpr const char* START = "tap CombinationPopup/FW_combination_btn";

struct Baker : Farmer {
    // The second argument replaces the default instead of adding to it, so a test that passes its
    // own members has to name its pets there if it needs particular ones.
    explicit Baker(const std::string& items, const std::string& more = R"("pets": [])")
        : Farmer(R"({"level": 20, "questsDone": [1000, 1004, 1028, 55], "items": )" + items + ", " + more +
                 "}") {}

    // Taps the first slot of the list, so the bread recipe must be the first one the player owns.
    void openBread() {
        run("menu make", "tap MainUI/combination_craft_btn", "tap InventorySlotUI/invenSlotBtn", "wait 1");
    }
    // Waits before the tap because the box opens with the answer to the step before, and
    // afterwards so that a following box can open.
    void confirm() { run("wait 0.5", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 1"); }
};

}

TEST(Crafting, OneLoafIsWaitedForAndOneIsHurried) {
    Baker play("[[301, 1], [102, 8], [8, 10]]");
    play.openBread();
    // Buys a second slot, so that both loaves can be in the making at once.
    play.run("tap CraftSlot/FW_craft_slot_diableBtn");
    play.confirm();
    // A loaf takes 4 wheat, so 8 are used up after two. Each start needs two taps, one for the
    // question and one for the notice that follows. The recipe is not used up.
    for (int loaf = 0; loaf < 2; ++loaf) {
        play.run(START);
        play.confirm();
        play.confirm();
    }
    EXPECT_EQ(play.items(WHEAT), 0);
    EXPECT_FALSE(play.driver.sees("CombinationPopup/FW_combination_btn"));

    play.run("tap CraftSlot/FW_craft_slot_pass_btn", "wait 1");
    play.confirm();
    play.confirm();
    // The slot and the hurried loaf cost 3 of the 10 candies together.
    EXPECT_EQ(play.items(CASH), 10 - 1 - 2);
    // The second loaf is not ready, so the server refuses it. The confirmation after this closes
    // the error message.
    EXPECT_FALSE(play.ask(FinishCraftCmd(BREAD_RECIPE, 2)).ok());
    play.confirm();
    play.run("clock 200", "wait 2", "tap CombinationPopup/FW_combination_closeBtn");
    play.run("tap InventorySlotUI/invenSlotBtn", "wait 1", "tap CraftSlot/FW_craft_slot_complete_btn",
             "wait 1");
    EXPECT_EQ(play.items(BREAD), 2);
    EXPECT_EQ(play.use<CraftingSlotListProxy>().getListN(), 0);
}

// The notices' button lies over the slot that is for sale.
TEST(Crafting, ASecondTapOnANoticeOffersNoSlot) {
    Baker play("[[301, 1], [102, 8], [8, 10]]");
    // Taps twice at one fixed point: the first tap closes the notice, the second lands on the slot
    // that was under its button. No box may be open afterwards, as that would be the offer to buy
    // the slot.
    const auto tapOn = [&] {
        play.wait(1);
        ASSERT_TRUE(play.driver.sees("MessageBoxUI/type1"));
        for (int tap = 0; tap < 2; ++tap) {
            play.engine.touches().down({230, 92});
            play.engine.touches().up({230, 92});
            play.wait(0.7);
        }
        EXPECT_FALSE(play.driver.sees("MessageBoxUI"));
    };
    play.openBread();
    play.run(START);
    play.confirm();
    tapOn(); // it has begun
    play.run("clock 200", "wait 2", "tap CraftSlot/FW_craft_slot_complete_btn");
    tapOn(); // it is in the bag
    EXPECT_EQ(play.items(CASH), 10);
}

TEST(Crafting, ARecipeThatWasJustBoughtCanBeUsed) {
    Baker play("[[6, 5000], [102, 4]]");
    // The recipe is bought past the shop's screen, so the list of recipes has to notice it from
    // the answer alone.
    play.outside.runAsyncCmd(
        {"buyItem.php", {{"userId", PLAYER}, {"itemTypeId", BREAD_RECIPE}, {"amount", 1}}});
    play.wait(1);
    play.openBread();
    play.run(START);
    play.confirm();
    EXPECT_TRUE(play.use<CraftingSlotListProxy>().isMakingSlot(BREAD_RECIPE));
}

// A harvest whose answer is late, say.
TEST(Crafting, ARecipeCountsWhatComesWhileItIsOpen) {
    Baker play("[[6, 5000], [301, 1], [102, 3]]");
    play.openBread();
    // A loaf needs 4 wheat and there are 3, so no start button is shown. One more wheat must bring
    // it without reopening the recipe.
    EXPECT_FALSE(play.driver.sees("CombinationPopup/FW_combination_btn"));
    play.outside.runAsyncCmd({"buyItem.php", {{"userId", PLAYER}, {"itemTypeId", WHEAT}, {"amount", 1}}});
    play.wait(1);
    EXPECT_TRUE(play.driver.sees("CombinationPopup/FW_combination_btn"));
}

TEST(Crafting, WithoutRoomForTheProductNothingIsSpentAndSlotsAreOffered) {
    Baker play("[[301, 1], [102, 8]]", R"("user": {"itemInventorySlotNum": 1})");
    play.openBread();
    play.run(START);
    play.confirm();
    EXPECT_TRUE(play.says("CANNOT_COMBINATION_MSG1"));
    // Asks for the server's count, since the client could show 8 even if the server had taken the
    // wheat.
    EXPECT_EQ(play.serverItems(WHEAT), 8);
}

TEST(Crafting, ARecipeBehindEmptyPagesCanBeReached) {
    Baker play("[[301, 1]]");
    for (const auto& type : play.use<EnvironmentData>().itemTypeList)
        if (type.id.number() < 200) const_cast<common::EtcItemType&>(type).isCraft = true;
    play.run("menu make", "tap MainUI/combination_craft_btn", "wait 1");
    ASSERT_FALSE(play.driver.sees("InventorySlotUI/invenSlotBtn"));
    while (play.driver.sees("MainUI/fw_rightPage_btn")) play.run("tap MainUI/fw_rightPage_btn", "wait 0.5");
    EXPECT_TRUE(play.driver.sees("InventorySlotUI/invenSlotBtn"));
}

TEST(Crafting, ALinkLeadsToTheRecipeOrWhoLacksItToTheShop) {
    // A link opens the recipe if the player owns it, otherwise the shop, where the missing recipe
    // must be shown. In the third case the player owns a recipe of the same kind, but not the one
    // that the link needs.
    const struct {
        const char *items, *link, *screen, *recipe;
    } cases[] = {
        {"[]", "ui://mix", "MainUI/shopItem", "にじいろのまほう"},
        {"[[501, 1]]", "ui://mix", "MainUI/CombinationMagi", "にじいろのまほう"},
        {"[[501, 1]]", "ui://mix/99", "MainUI/shopItem", "ほしくずのまほう"}, // 99 is made of stardust
        {"[]", "ui://craft/411", "MainUI/shopItem", "かんむりのレシピ"},
        {"[[301, 1], [311, 1]]", "ui://craft/411", "MainUI/CombinationKali", "かんむりのレシピ"}, // page 2
    };
    for (const auto& [items, link, screen, recipe] : cases) {
        Baker play(items);
        play.run(std::string("link ") + link, "wait 1");
        EXPECT_TRUE(play.driver.sees(screen)) << link;
        EXPECT_TRUE(play.shows(recipe)) << link;
    }
}

TEST(Combination, AnAnswerWithoutStateStartsNoCutScene) {
    Baker play("[[501, 1], [103, 30], [201, 30]]", R"("pets": [{"petTypeId": 2, "fullQuality": true}])");
    // The answer is well-formed and has status 200, but it tells no result. The popup must close
    // and nothing may be shown as won.
    play.app.network().answerBy("http://127.0.0.1:8730/doCombinationPet.php",
                                [](const auto&) { return Lanholm::HttpAnswer{.body = "{}", .status = 200}; });
    play.run("menu make", "tap InventorySlotUI/invenSlotBtn", "wait 1", "tap CombinationPopup/combinationBtn",
             "wait 1", "tap SelectCombinationSheepUI/sheeplist#0");
    play.confirm();
    EXPECT_FALSE(play.use<CombinationPopupMediator>().isOpen());
    EXPECT_FALSE(play.use<EffectStateProxy>().isRunning());
}

TEST(Combination, TheCutSceneEndsAtOnceWithoutItsSheep) {
    Baker play("[]");
    // No sheep on the farm has this key. A scene that waited for it would never end and would keep
    // the player's input blocked.
    play.use<EffectStateProxy>().reserveEffect({EffectStateProxy::PET_UPGRADE, Lanholm::PetKey(1, 2, 77)});
    play.wait(0.1);
    EXPECT_FALSE(play.use<EffectStateProxy>().isRunning());
    EXPECT_EQ(play.mode(), InputModeProxy::DEFAULT);
}

TEST(Combination, TheCardOfASheepLeadsToItsPageOfTheRecipe) {
    Baker play("[[501, 1]]", R"("pets": [{"petTypeId": 4, "fullQuality": true}])");
    play.use<SelectedObjectProxy>().setSelectedObject(
        makePetId(play.use<CurrentPetListProxy>().getList().front()));
    play.run("wait 1", "tap PetStateInfoPopupUI/codi_btn", "wait 1");
    play.run("tap CodiListPopupUI/list#0", "wait 1");
    // The recipe would open on another page by itself; the card passes on which page fits this
    // sheep.
    EXPECT_EQ(play.use<CombinationPopupMediator>().shown().page, 2);
}

// The draw is the server's: every try spends a recipe, and only a won one changes the sheep.
TEST(Combination, ASheepChangesItsBreedInACutScene) {
    Baker play("[[501, 30], [103, 300], [201, 300]]",
               R"("user": {"itemInventorySlotNum": 40},
                   "pets": [{"petTypeId": 4, "fullQuality": true, "wasBox": true}])");
    // Reads the owner's record, which changes with the answer, while wearsRainbow below looks at
    // the sheep as it is drawn.
    const auto breed = [&] { return play.use<OwnerPetListProxy>().getList().front().petTypeId; };
    const auto wearsRainbow = [&] {
        const auto sheep = play.farm().getPet(makePetId(play.use<CurrentPetListProxy>().getList().front()));
        return sheep->getPimObject()->placeOf("rainbow").has_value();
    };
    play.run("menu make");
    int tries = 0;
    for (; breed() == 4 && tries < 30; ++tries) {
        // The message of a lost draw would lie over the list and catch the next tap.
        play.use<MessageBox>().hide();
        play.run("tap InventorySlotUI/invenSlotBtn", "wait 1", "tap CombinationPopup/FW_prevPageBtn");
        play.run("tap CombinationPopup/combinationBtn", "wait 1");
        play.run("tap SelectCombinationSheepUI/sheeplist#0");
        play.confirm();
    }
    EXPECT_EQ(breed(), 6);
    EXPECT_EQ(play.items(RAINBOW_RECIPE), 30 - tries);
    EXPECT_EQ(play.use<EffectStateProxy>().getEffectType(), EffectStateProxy::PET_UPGRADE);
    // The record already says breed 6, but the sheep on the farm keeps its old look until the
    // scene is over.
    EXPECT_FALSE(wearsRainbow());
    play.until([&] { return play.mode() == InputModeProxy::DEFAULT; });
    EXPECT_TRUE(wearsRainbow());
}

// A purchase that fell short in the shop has nothing to do with the one that is offered here.
TEST(Combination, TheRecipeComesBackFromTheShopOfItsMaterial) {
    Play play(
        R"({"level": 20, "questsDone": [1000, 1004, 1028], "items": [[6, 100], [501, 1], [103, 3], [201, 3]],
                  "pets": [{"petTypeId": 2, "fullQuality": true}]})");
    // The purchase fails for lack of gold and leaves its trace in the shop. The second run then
    // goes from the recipe to the shop for the second material, and closing the shop must lead
    // back to the recipe.
    play.run("menu shop", "tap MainUI/fw_shopHouseBtn", "wait 1", "tap MainUI/FW_shopListBase#1", "wait 1",
             "tap BuyPriceListUI/FW_ShopPopup_buyBtn", "wait 1", "tap MessageBoxUI/FW_MessageBox_confirm",
             "wait 1", "tap ShopPopupUI/FW_ShopPopup_clostBtn", "wait 1", "farm");
    play.run("menu make", "wait 1", "tap InventorySlotUI/invenSlotBtn", "wait 1",
             "tap CombinationPopup/costList#1/alert", "until ShopPopupUI/ShopMaterialBuy", "wait 1",
             "tap ShopPopupUI/FW_ShopPopup_clostBtn", "until CombinationPopup/CodiWindow");
}

// Too little gold for a missing material: the gold shop opens, not the recipe.
TEST(Crafting, TheGoldOfAMissingMaterialLeadsToTheGoldShop) {
    // Both kinds of recipe offer their missing materials in the shop, each through a different
    // button. Candies are plentiful, so gold is the one thing that is short.
    const struct {
        const char *tab, *missing;
    } CASES[] = {
        {"combination_craft_btn", "CombinationPopup/FW_combination_material_info_btn_1"},
        {"combination_material_btn", "CombinationPopup/costList#0/alert"},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.tab);
        Baker play("[[6, 1], [8, 500], [301, 1], [501, 2]]",
                   R"("pets": [{"petTypeId": 2, "fullQuality": true}])");
        play.run("menu make", std::string("tap MainUI/") + each.tab, "wait 1",
                 "tap InventorySlotUI/invenSlotBtn", "wait 1", std::string("tap ") + each.missing,
                 "until ShopPopupUI/ShopMaterialBuy", "wait 1", "tap BuyPriceListUI/priceList#0",
                 "until MainUI/shopGold", "wait 1");
        EXPECT_FALSE(play.driver.sees("CombinationPopup"));
    }
}

TEST(Crafting, WhoLacksCandiesIsToldAboveTheRecipe) {
    Baker play("[[301, 1], [102, 8], [8, 0]]");
    play.openBread();
    // The loaf has to be in the making first, because the hurry button belongs to a running slot.
    play.run(START);
    play.confirm();
    play.confirm();
    for (const char* button :
         {"tap CraftSlot/FW_craft_slot_pass_btn", "tap CraftSlot/FW_craft_slot_diableBtn"}) {
        play.run(button);
        play.confirm();
        EXPECT_TRUE(play.shows(play.use<LocalizeManager>().getErrorString(common::NOT_ENOUGH_CASH)));
        EXPECT_TRUE(play.driver.sees("CombinationPopup/ProductPopupMaterial"));
        // Closes the message, which would otherwise cover the second button.
        play.confirm();
    }
}

TEST(Crafting, MoreRoomIsOfferedAboveTheRecipe) {
    Baker play("[[301, 1], [102, 8], [6, 100000], [8, 500]]", R"("user": {"itemInventorySlotNum": 1})");
    play.openBread();
    // The bag has a single place, so the start is refused and the offer to buy more places opens
    // over the recipe.
    play.run(START);
    play.confirm();
    play.confirm();
    play.run("tap InventoryPopupUI/sellConfirm_btn", "wait 1", "tap BuyPriceListUI/FW_ShopPopup_buyBtn",
             "wait 1");
    EXPECT_TRUE(play.says("ADD_INVENTORY_SLOT_TXT", "10"));
    EXPECT_TRUE(play.driver.sees("CombinationPopup/ProductPopupMaterial"));
}

TEST(Combination, ASheepOnAVisitIsNotOffered) {
    Baker play("[[501, 1], [103, 10], [201, 10]]", R"("others": [{"link": "accept"}],
               "pets": [{"petTypeId": 2, "fullQuality": true, "currentUserId": 501}])");
    // The sheep has the right breed and quality, but it is at another player's farm. The popup
    // names that as the reason instead of offering it.
    play.run("menu make", "tap InventorySlotUI/invenSlotBtn", "wait 1", "tap CombinationPopup/isExist",
             "wait 1");
    EXPECT_TRUE(play.says("COMBINATION_AWAY"));
}

TEST(Combination, ALostDrawSpendsTheCostsAndKeepsTheSheep) {
    std::string flock;
    for (int i = 0; i < 60; ++i)
        flock += std::string(i ? "," : "") + R"({"petTypeId": 2, "fullQuality": true})";
    Baker play("[[501, 60], [103, 600], [201, 600]]", R"("pets": [)" + flock + "]");
    int tries = 0;
    // Iterates over a copy, because each draw that is won changes the list it was taken from.
    for (const PetRecord& pet : std::list(play.use<OwnerPetListProxy>().getList())) {
        std::optional<Answer> answer;
        play.outside.runAsyncCmd(DoCombinationCmd(RAINBOW_RECIPE, pet, 6, pet.farmId),
                                 [&](const Answer& given) { answer = given; });
        // Waits for the answer before the next draw, so tries counts draws the server has
        // finished.
        play.until([&] { return answer.has_value(); });
        ++tries;
        if (answer->ok()) continue;
        EXPECT_EQ(answer->error(), "combination failed");
        // Draws that were won count too: if the fourth is the first one lost, 560 are left.
        EXPECT_EQ(play.items(103), 600 - 10 * tries);
        EXPECT_EQ(play.use<OwnerPetListProxy>().getPet(pet.petId)->petTypeId, 2);
        return;
    }
    // At 80 % the chance of winning all 60 draws is about one in 650,000.
    FAIL() << "no draw of 60 was lost, at 80 %";
}
