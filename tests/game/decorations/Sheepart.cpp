/*
 * Moves sheep in and out of a building through its window and checks who lives there and who is
 * outdoors. Landlord sets up the farm with the building as decoration 1 and opens the window;
 * tests that need another farm use Farmer directly. A sheep is counted either by tenants() or by
 * outdoors(), so a move takes one from the first and adds one to the second, or the reverse.
 * Several tests log in again before counting, to see what the server has kept.
 */
#include "Farmer.h"
#include "common/Refusals.h"
#include "game/features/decorations/SheepartCommands.h"
#include "game/features/decorations/SheepartPetListProxy.h"
#include "game/features/decorations/SheepartPopupUIMediaor.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "lanholm/widgets/UIFlowScrollList.h"
#include "server/Server.h"

using namespace game;

namespace {

constexpr const char* MOVE_IN = "tap SheepartPopupUI/sheepart_moveTo_Btn";
constexpr const char* CHOOSE = "tap SheepartPopupUI/fwDqFeedSheepSlot1";
constexpr const char* MOVE_OUT = "tap SheepartPopupUI/sheepart_pet_List#-1/sheepart_moveOut_Btn";

// Decoration 1 has four rooms, and its window is open.
struct Landlord : Farmer {
    // pets is a whole JSON array, while moreDecos is pasted behind the first decoration and so
    // must be empty or start with a comma. The building comes first because the tests address it
    // as decoration 1.
    Landlord(const std::string& pets, const std::string& moreDecos)
        : Farmer(R"({"level": 20, "fields": [], "decos": [{"decoTypeId": 71})" + moreDecos +
                 R"(], "pets": )" + pets + "}") {
        run("tap object deco 1", "wait 1");
    }
    // No frame passes, so no answer can come.
    void tapAtOnce(const char* id) {
        const auto node = use<SheepartPopupUIMediaor>().layout().getComponent(id);
        // toWorld takes the node's own coordinates, so half its size is its centre: (40, 20) for
        // one of 80 by 40.
        const engine::Point middle = node->toWorld({node->size().width / 2, node->size().height / 2});
        engine.touches().down(middle);
        engine.touches().up(middle);
    }
    int tenants() { return use<SheepartPetListProxy>().getPetCountBySheepartId(1); }
    std::size_t outdoors() { return use<CurrentPetListProxy>().getListN(); }
};

}

TEST(Sheepart, ASheepMovesInAndComesOutAgain) {
    Landlord play("[{}, {}, {}]", R"(, {"decoTypeId": 3})");
    play.run(MOVE_IN, "wait 1", CHOOSE, "wait 1");
    EXPECT_EQ(play.tenants(), 1);
    EXPECT_EQ(play.outdoors(), 2);
    play.run(MOVE_OUT, "wait 1");
    play.login();
    EXPECT_EQ(play.tenants(), 0);
    EXPECT_EQ(play.outdoors(), 3);
}

TEST(Sheepart, ASheepThatCameOutAsTheConnectionBrokeHasLeftItsHouse) {
    Landlord play(R"([{}, {"sheepartId": 1}])", R"(, {"decoTypeId": 3})");
    // The server carries out the move but its answer is lost. The faults are lifted before the
    // login, which needs a working connection.
    play.server.setFaults({.cutOff = true});
    play.run(MOVE_OUT, "until MessageBoxUI");
    play.server.setFaults({});
    play.login();
    EXPECT_EQ(play.outdoors(), 2);
    EXPECT_EQ(play.tenants(), 0);
}

TEST(Sheepart, ASheepOfTheBattleTeamStaysOutdoors) {
    Farmer play(R"({"level": 20, "decos": [{"decoTypeId": 71}], "battle": {"team": [0, 1, 2]},
                    "pets": [{"adult": true}, {"adult": true}, {"adult": true}, {"adult": true}]})");
    play.run("tap object deco 1", "wait 1", MOVE_IN, "wait 1", CHOOSE);
    EXPECT_TRUE(play.says("CHARM_BATTLE_DIARY_PET"));
    // The window has refused already; asking directly shows that the server refuses a team member
    // too.
    const PetRecord fighter = *play.use<OwnerPetListProxy>().getPet(0);
    EXPECT_EQ(play.ask(MoveToSheepartCmd(fighter, 1)).error(), common::ARGUMENT);
    play.login();
    EXPECT_EQ(play.use<CharmBattlePetInfoListProxy>().getBattlePetList(), "0,1,2");
}

TEST(Sheepart, ASecondTapIsDroppedAndTheWindowDoesNotFollowToAnotherFarm) {
    Landlord play("[{}, {}, {}]", R"(, {"decoTypeId": 3})");
    play.run(MOVE_IN, "wait 1");
    play.tapAtOnce("fwDqFeedSheepSlot1");
    // Comes before the first choice is answered. Were it accepted, there would be two tenants.
    play.tapAtOnce("fwDqFeedSheepSlot2");
    play.run("visit koharu", "wait 6");
    ASSERT_FALSE(play.use<CurrentFarmInfoProxy>().isMyFarm());
    EXPECT_EQ(play.tenants(), 1);
    EXPECT_FALSE(play.driver.sees("SheepartPopupUI"));
}

// The window of the house has come back meanwhile, with a button there that moves a sheep out.
TEST(Sheepart, ChoosingASecondSheepInTheSameRhythmMovesNobodyOut) {
    Landlord play(R"([{}, {}, {}, {}, {"sheepartId": 1}, {"sheepartId": 1}])", R"(, {"decoTypeId": 3})");
    play.run(MOVE_IN, "wait 1", CHOOSE, "wait 0.5");
    play.press({345, 139}, 0.1);
    play.wait(1);
    // Two lived there and one moved in. A press that reached the button for moving out would leave
    // 2.
    EXPECT_EQ(play.tenants(), 3);
}

TEST(Sheepart, WhoeverMovesOneSheepAfterTheOtherGoesOnAtTheSamePlace) {
    std::string pets = "{}, {}, {}, {}, {}, {}";
    // Six sheep outdoors and seven inside, enough to scroll the tenants and to turn a page when
    // choosing.
    for (int i = 0; i < 7; ++i) pets += R"(, {"sheepartId": 1})";
    Farmer play(R"({"level": 20, "decos": [{"decoTypeId": 73}, {"decoTypeId": 9}], "pets": [)" + pets + "]}");
    const auto scrolledTo = [&] {
        const auto& window = play.use<SheepartPopupUIMediaor>().layout();
        return window.at<Lanholm::UIFlowScrollList>("sheepart_pet_List").getScrollIndex();
    };
    play.run("tap object deco 1", "wait 1");
    const int top = scrolledTo();
    // The index counts from the far end: ten rooms less the four in view gives 6 at the top.
    EXPECT_EQ(top, 6) << "the first four of ten rooms are in view";
    play.run("tap SheepartPopupUI/sheepart_pet_List#-7/sheepart_moveOut_Btn");
    const int chosen = scrolledTo();
    // Without this the later comparison would prove nothing, as a list that jumps back to the top
    // would pass as well.
    ASSERT_NE(chosen, top);
    play.wait(1);
    EXPECT_EQ(play.use<SheepartPetListProxy>().getPetCountBySheepartId(1), 6);
    EXPECT_EQ(scrolledTo(), chosen);

    play.run(MOVE_IN, "wait 1", "tap SheepartPopupUI/next_btn", CHOOSE, "wait 2", MOVE_IN, "wait 1");
    // A previous page exists, so the choice has reopened on the page where the last sheep was
    // picked.
    EXPECT_TRUE(play.use<SheepartPopupUIMediaor>().layout().isVisible("prev_btn"));
}

TEST(Sheepart, TheLastSheepStaysOnTheFarm) {
    Landlord play("[{}]", "");
    play.run(MOVE_IN, "wait 1", CHOOSE, "wait 1");
    EXPECT_TRUE(play.use<MessageBox>().isVisible());
    EXPECT_EQ(play.outdoors(), 1);
}

TEST(Sheepart, AFullBuildingOnAFullFarmMovesNobodyAndCannotBeStored) {
    // Four tenants fill the four rooms, and with no further decoration there is no place for
    // another sheep outdoors. Moving in, moving out and storing are each refused with their own
    // warning.
    Landlord play(R"([{}, {"sheepartId": 1}, {"sheepartId": 1}, {"sheepartId": 1}, {"sheepartId": 1}])", "");
    play.run(MOVE_IN);
    EXPECT_TRUE(play.says("TXT_SHEEPART_WARNING2"));
    play.use<MessageBox>().hide();
    play.run("wait 1", MOVE_OUT);
    EXPECT_TRUE(play.says("TXT_SHEEPART_WARNING3"));
    play.use<MessageBox>().hide();
    play.run("wait 1", "tap SheepartPopupUI/exit_btn", "menu edit", "wait 1", "tap object deco 1", "wait 1",
             "tap DecoStateInfoPopupUI/invenButton");
    EXPECT_TRUE(play.says("TXT_SHEEPART_WARNING1"));
    EXPECT_EQ(play.tenants(), 4);
}

TEST(Sheepart, ALongPressOnAFriendsNamesItAndIsNoTap) {
    Farmer play(R"({"level": 20, "others": [{"link": "accept", "user": {"externalId": "mina"},
        "farm": {"farmSize": 14}, "fields": [], "pets": [], "decos": [{"decoTypeId": 71, "x": 6, "y": 6}]}]})");
    play.run("visit mina", "wait 7");
    play.press(play.at(7, 7), 1);
    EXPECT_TRUE(play.driver.sees("DecoStateInfoPopupUI"));
    EXPECT_FALSE(play.driver.sees("SheepartPopupUI"));
}
