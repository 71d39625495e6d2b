// What a player meets between the features: one thing leads to another, or comes while another is under way.
#include "Farmer.h"
#include "common/rules/Levels.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/PopupWindowManager.h"
#include "server/Server.h"

using namespace game;
using namespace common::ItemType;
using common::FieldState;
using enum InputModeProxy::Mode;

namespace {

// Commands for the driver. Each answers the box that is open at that moment, so the wait or until
// before it is part of the order.
constexpr const char* YES = "tap MessageBoxUI/FW_MessageBox_ok";
constexpr const char* CONFIRM = "tap MessageBoxUI/FW_MessageBox_confirm";
constexpr const char* BUY = "tap BuyPriceListUI/FW_ShopPopup_buyBtn";

// A farmer with six fields, whose rows are worked by tapping: the test taps field 0 to enter a
// mode, and goOn does the other five.
struct Busy : Farmer {
    using Farmer::Farmer;

    int count(FieldState state) {
        return static_cast<int>(
            std::ranges::count(use<CurrentFieldListProxy>().getList(), state, &FieldRecord::state));
    }
    // The rest of a row, tap by tap. Nothing may come between.
    void goOn(InputModeProxy::Mode row, FieldState done) {
        // Begins at 1, since the caller has dealt with field 0 and so set the mode. A failed
        // ASSERT leaves only this method; the test itself goes on.
        for (int id = 1; id < 6; ++id) {
            // Checked before each tap: a window that opened in mid-row or a mode that ended early
            // would send the tap elsewhere.
            ASSERT_EQ(mode(), row) << "before field " << id;
            ASSERT_FALSE(use<PopupWindowManager>().isOpen());
            run("tap object field " + std::to_string(id), "wait 0.4");
        }
        // The mode ends by itself after the last field. Counting before that could miss answers
        // that are still on their way.
        until([&] { return mode() != row; }); // what has waited for its end opens at once
        EXPECT_EQ(count(done), 6);
    }
    // Enough for the next level. It arrives with the next answer that brings experience.
    void giveExperience() {
        const int span = common::getLevelSpan(use<OwnerInfoProxy>()->level, use<EnvironmentData>().settings);
        // Goes to the server directly, so the game knows nothing of it until an answer tells it.
        // That puts the new level into the middle of a row.
        ASSERT_TRUE(server.command("give " + account.userId.text() + " " + std::to_string(EXP) + " " +
                                   std::to_string(span)));
    }
};

}

// Six cabbages end a quest, as its lamps are lit, and bring the next letter, and experience for a new level
// comes in mid-row.
TEST(Chains, ARowIsWorkedToItsEndWhateverComesMeanwhile) {
    Busy play(
        R"({"level": 5, "questsDone": [1000, 1004, 1005, 1006, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 41],
                  "decos": [{"decoTypeId": 54}, {"decoTypeId": 54}],
                  "pets": [{"adult": true}], "items": [[6, 5000], [110, 0]], "fields": [
        {"x": 2, "y": 2, "state": "beared", "cropTypeId": 110}, {"x": 4, "y": 2, "state": "beared", "cropTypeId": 110},
        {"x": 6, "y": 2, "state": "beared", "cropTypeId": 110}, {"x": 2, "y": 4, "state": "beared", "cropTypeId": 110},
        {"x": 4, "y": 4, "state": "beared", "cropTypeId": 110}, {"x": 6, "y": 4, "state": "beared", "cropTypeId": 110}]})",
        Play::WITH_QUESTS);
    // If another quest were under way, the harvest would complete nothing and the test would prove
    // little.
    ASSERT_TRUE(play.use<OwnerQuestInfoProxy>().isDoingQuest(13));
    // The button in the popup harvests field 0 and leaves the game in the mode for the rest.
    play.run("tap object field 0", "wait 1", "tap FieldStateInfoPopupUI/fw_QVN_slot_right_btn", "wait 1");
    // Must come between the first field and the others, so that the level arrives with one of
    // their answers.
    play.giveExperience();
    play.goOn(HARVEST_TARGET_SELECT, FieldState::READY);
    // Both windows were held back during the row and now come one after the other, the quest
    // first.
    play.run("farm until QuestWindow/CompleteQuestWindow", "farm until LevelupWindowUI", "farm");

    play.run("tap object field 0", "wait 1", "tap MainUI/FW_shopListBase#2", "wait 1");
    play.goOn(PLANTING_FROM_SHOP, FieldState::GROW);

    // Moves the clock far enough for the new crops to ripen and wither. The states follow a little
    // later, so the next line waits for all six.
    play.run("farm", "clock 400000");
    play.until([&] { return play.count(FieldState::WITHERED) == 6; });
    play.run("tap object field 0", "wait 1", "tap FieldStateInfoPopupUI/fw_QVN_slot_left_btn", "wait 1");
    play.goOn(CLEAN_TARGET_SELECT, FieldState::READY);
}

TEST(Chains, ALoafIsBegunThoughWheatIsMissingAndTheBagIsFull) {
    Busy play(
        R"({"level": 20, "questsDone": [1000, 1004, 1028], "pets": [], "user": {"itemInventorySlotNum": 1},
                  "items": [[301, 1], [102, 1], [6, 100000], [8, 500]]})");
    // Both are used twice: the recipe is opened again after each detour, and the same two taps
    // that are refused at first succeed in the end.
    const std::string begin = "tap CombinationPopup/FW_combination_btn",
                      recipe = "until CombinationPopup/ProductPopupMaterial";
    // Leaves the recipe to buy the material that is missing, comes back and begins. The bag is
    // still full, so this ends in a refusal.
    play.run("menu make", "tap MainUI/combination_craft_btn", "tap InventorySlotUI/invenSlotBtn", "wait 1",
             "tap CombinationPopup/FW_combination_material_info_btn_1", "until ShopPopupUI/ShopMaterialBuy",
             "wait 1", BUY, recipe, "wait 1", CONFIRM, "wait 1", begin, "wait 1", CONFIRM, "wait 1");
    EXPECT_TRUE(play.says("CANNOT_COMBINATION_MSG1"));
    // Confirming the refusal leads to the bag and, once that is settled, back to the recipe,
    // without a new way through the menu.
    play.run(CONFIRM, "until InventoryPopupUI", "wait 1", "tap InventoryPopupUI/sellConfirm_btn", "wait 1",
             BUY, "wait 1", CONFIRM, recipe, "wait 1", begin, "wait 1", CONFIRM, "wait 1");
    EXPECT_TRUE(play.says("COMBINATION_MSG4"));
}

// A sheep of the team can't move into a house, but into the stock.
TEST(Chains, ATeamFightsWhereverItsSheepHaveMoved) {
    Busy play(
        R"({"level": 20, "questsDone": [1000, 2], "decos": [{"decoTypeId": 71}, {"decoTypeId": 3}], "battle": {"team": [0, 1, 3]},
                  "pets": [{"adult": true}, {"adult": true}, {"adult": true}, {"adult": true}]})");
    // Tries to move a sheep of the team into a house, which only brings a message. It stays where
    // it was.
    play.run("tap object deco 1", "wait 1", "tap SheepartPopupUI/sheepart_moveTo_Btn", "wait 1",
             "tap SheepartPopupUI/fwDqFeedSheepSlot1", "wait 1");
    EXPECT_TRUE(play.says("CHARM_BATTLE_DIARY_PET"));
    play.run("farm", "menu diary", "wait 1",
             "tap MainUI/FW_diary_mySheepList#-1/FW_diary_sheepSlot_enableBtn", "wait 1", YES, "wait 1");
    // The sheep just moved is number 3, a member of the team. Without this check the fight might
    // start with all three still on the farm.
    ASSERT_TRUE(play.use<OwnerStockPetListProxy>().getPet(3));
    play.run("farm", "link ui://battle", "wait 2", "tap MainUI/battleStart_btn", "until CharmBattleInGameUI",
             "wait 1");
    // A set, so a sheep that filled two slots would count once and the size would fall below 3.
    std::set<common::Id> team;
    for (int slot = 1; slot <= 3; ++slot)
        team.insert(play.use<CharmBattlePetInfoListProxy>().findBattlePet(slot)->petId);
    EXPECT_EQ(team.size(), 3u);
}
