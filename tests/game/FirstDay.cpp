#include "Farmer.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"

using namespace game;

namespace {

// Does what the quests ask for by taps alone, and reads whatever comes in between.
struct Newcomer : Farmer {
    Newcomer()
        : Farmer("{}", WITH_QUESTS) {}

    const PetInstanceInfo& lamb() { return use<CurrentPetListProxy>().getList().front(); }
    bool hasDone(int quest) { return use<OwnerQuestInfoProxy>().isCompleteQuest(quest); }
    void goOn() { run("wait 3", "farm"); }

    void tapLambWhenItWishes(PetWishType wish) {
        for (int i = 0; i < 100 && lamb().wish != wish; ++i) run("clock 10", "wait 1", "farm");
        farm().setPetPosition(makePetId(lamb()), {0, -240}); // in front of houses and balloons
        const auto figure = farm().getPet(makePetId(lamb()));
        farm().setCameraFocusOnObject(figure);
        farm().releaseCameraFocusOn();
        driver.tap(figure->toWorld(engine::Point{0, 15}));
    }
};

}

TEST(FirstDay, TheQuestsLeadFromALambToASecondSheep) {
    Newcomer play;
    play.goOn();
    for (int bottles = 0; bottles < 3; ++bottles) {
        play.tapLambWhenItWishes(PetWishType::JJUJJU);
        play.goOn();
    }
    play.goOn();
    ASSERT_TRUE(play.hasDone(1000));

    play.farm().showCity();
    play.run("tap object field 0", "wait 1", "tap MainUI/FW_shopListBase#2", "wait 4");
    play.goOn();
    ASSERT_TRUE(play.hasDone(1004));

    play.run("clock 30", "wait 3", "farm", "tap object field 0", "wait 1");
    play.run("tap FieldStateInfoPopupUI/fw_QVN_slot_right_btn");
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
