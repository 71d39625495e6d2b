/*
 * Plays the first quests by taps and by moving the clock, from the first milk to a second sheep.
 * Newcomer has a method for each errand, and goOn() between them waits and returns to the farm,
 * where the next one begins. Whether a quest is done is read from the game's own quest list.
 */
#include "Farmer.h"
#include "common/records/types/Crop.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"

using namespace game;

namespace {

// Does what the quests ask for by taps alone, and reads whatever comes in between.
struct Newcomer : Farmer {
    // Play keeps quests locked unless it is told WITH_QUESTS.
    Newcomer()
        : Farmer("{}", WITH_QUESTS) {}

    // Looked up anew at each call, as the list may change while frames pass. It must not be empty.
    const PetInstanceInfo& lamb() { return use<CurrentPetListProxy>().getList().front(); }
    bool hasDone(int quest) { return use<OwnerQuestInfoProxy>().isCompleteQuest(quest); }
    void goOn() { run("wait 3", "farm"); }

    void tapLambWhenItWishes(PetWishType wish) {
        // Gives up after 100 rounds, and the tap follows even then; the quest checks in the tests
        // would show it.
        for (int i = 0; i < 100 && lamb().wish != wish; ++i) run("clock 10", "wait 1", "farm");
        farm().setPetPosition(makePetId(lamb()), {0, -240}); // in front of houses and balloons
        const auto figure = farm().getPet(makePetId(lamb()));
        farm().setCameraFocusOnObject(figure);
        farm().releaseCameraFocusOn();
        // The point is in the figure's own coordinates, so toWorld has to come after the lamb was
        // moved and the camera turned.
        driver.tap(figure->toWorld(engine::Point{0, 15}));
    }
    void giveMilk() {
        for (int bottles = 0; bottles < 3; ++bottles) {
            tapLambWhenItWishes(PetWishType::JJUJJU);
            goOn();
        }
        goOn();
    }
    void sow() {
        farm().showCity();
        run("tap object field 0", "wait 1", "tap MainUI/FW_shopListBase#2", "wait 4");
    }
    void harvest() {
        // Needs a field, and for the next line a crop on it, so sow() comes first.
        const FieldRecord& field = *use<CurrentFieldListProxy>().getField(0);
        // The time comes from the crop itself, so it fits whichever seed sow() picked.
        run("clock " + std::to_string(use<EnvironmentData>().cropOn(field)->growDuration), "wait 3", "farm",
            "tap object field 0", "wait 1", "tap FieldStateInfoPopupUI/fw_QVN_slot_right_btn");
    }
};

}

TEST(FirstDay, TheQuestsLeadFromALambToASecondSheep) {
    Newcomer play;
    play.goOn();
    play.giveMilk();
    // Asserted, since each stage needs the one before it; going on would only bury the first
    // failure.
    ASSERT_TRUE(play.hasDone(1000));

    play.sow();
    play.goOn();
    ASSERT_TRUE(play.hasDone(1004));

    play.harvest();
    play.goOn();
    ASSERT_TRUE(play.hasDone(1005));

    play.tapLambWhenItWishes(PetWishType::FEED);
    play.wait(1);
    play.run("tap EatFruitsSlot");
    play.goOn();
    ASSERT_TRUE(play.hasDone(1006));

    play.tapLambWhenItWishes(PetWishType::HARVEST);
    play.goOn();
    play.goOn();
    ASSERT_TRUE(play.hasDone(1));

    play.run("menu shop", "tap MainUI/fw_shopPetBtn", "tap MainUI/FW_shopListBase#0", "wait 2",
             "tap ShopDetailList/FW_shop_petList#0", "wait 2", "tap BuyPriceListUI/FW_ShopPopup_buyBtn",
             "wait 1", "tap ShopPopupUI/FW_ShopPopup_setName_adopt_btn");
    play.goOn();
    play.goOn();
    EXPECT_TRUE(play.hasDone(2));
    EXPECT_GE(play.use<OwnerInfoProxy>()->level, 2);
}

// The seed bags wave from the first second on.
TEST(FirstDay, WhoSowsBeforeTheMilkCanHarvestToo) {
    Newcomer play;
    play.goOn();
    play.sow();
    play.harvest();
    play.goOn();
    play.giveMilk();
    // In the test above, 1004 is done after sowing and 1005 after harvesting. Here both errands
    // come before the milk, and the quests must still be done at the end.
    for (const int quest : {1000, 1004, 1005}) EXPECT_TRUE(play.hasDone(quest)) << quest;
}
