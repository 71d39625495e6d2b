#include "Play.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/model/EffectStateProxy.h"
#include "game/model/FieldLists.h"
#include "game/model/ItemListProxy.h"
#include "game/model/PetCommands.h"
#include "game/model/PetLists.h"
#include "game/model/PetRules.h"
#include "lanholm/farm/FarmFacade.h"

using namespace game;
using Wish = PetWishType;

namespace {

// A player with their first lamb, who does everything by taps.
struct Shepherd : Play {
    using Play::Play;

    const PetInstanceInfo& pet() { return use<CurrentPetListProxy>().getList().front(); }
    int64_t items(int typeId) { return use<ItemListProxy>().getItemNum(typeId); }

    void waitFor(Wish wish) {
        for (int i = 0; i < 1000 && pet().wish != wish; ++i) {
            // A sheep asks for a touch by chance, and must not get dirty again before it does.
            if (wish != Wish::TOUCH) driver.moveClock(20);
            wait(1.1); // a heartbeat
        }
        ASSERT_EQ(pet().wish, wish);
    }
    void tapPet() {
        app.farm().setPetPosition(makePetId(pet()), {0, -240}); // in front of houses and balloons
        const auto figure = app.farm().getPet(makePetId(pet()));
        app.farm().setCameraFocusOnObject(figure);
        app.farm().releaseCameraFocusOn();
        driver.tap(figure->toWorld(engine::Point{0, 15}));
    }
    void grant(Wish wish) {
        waitFor(wish);
        tapPet();
        wait(3);
        EXPECT_NE(pet().wish, wish);
    }
    // Changes that no screen offers yet.
    void order(const BaseLanholmApiCmd& command) {
        bool isDone = false;
        outside.runAsyncCmd(command, [&](const Answer& answer) { isDone = answer.ok(); });
        until([&] { return isDone; });
    }
    const FieldRecord& field() { return use<CurrentFieldListProxy>().getList().front(); }
};

}

TEST(PetCare, GrantsAllThatASheepWishesForInItsLife) {
    Shepherd play;
    int grownUp = 0;
    const auto observation = play.game.notices().observe(
        EffectStateProxy::RESERVED, [&](const EffectStateProxy::Reservation& moment) {
            grownUp += moment.type == EffectStateProxy::PET_GROW_UP;
        });
    for (int milk = 0; milk < 3; ++milk) {
        EXPECT_EQ(grownUp, 0);
        play.grant(Wish::JJUJJU);
    }
    EXPECT_EQ(grownUp, 1);
    EXPECT_FALSE(play.use<PetRules>().isBaby(play.pet()));

    play.waitFor(Wish::FEED);
    play.tapPet(); // opens its card, with the food beside it
    play.driver.tap("EatFruitsSlot");
    play.wait(2);
    EXPECT_EQ(play.items(101), 4);
    play.driver.tap("PetStateInfoPopupUI/touchedLayerForBackground");

    play.grant(Wish::HARVEST);
    EXPECT_EQ(play.items(common::ItemType::MONEY), 1010);
    play.grant(Wish::BATH);
    play.grant(Wish::TOUCH);
}

TEST(PetCare, ARefusalCostsNothingAndLocksNothing) {
    Shepherd play;
    play.waitFor(Wish::JJUJJU);
    play.ask(JjujjuPetCmd(play.pet())); // on another device
    play.tapPet();
    play.wait(3);
    EXPECT_EQ(play.pet().growPoint, 1);
    EXPECT_EQ(play.pet().wish, Wish::NONE);
    play.driver.tap("MessageBoxUI/FW_MessageBox_confirm");
    play.grant(Wish::JJUJJU);
    EXPECT_EQ(play.pet().growPoint, 2);
}

TEST(PetCare, CandiesEndAMealOnAField) {
    Shepherd play(R"({"pets": [{"adult": true}], "fields": [{"state": "beared", "cropTypeId": 101}]})");
    play.waitFor(Wish::FEED);
    play.order(FeedPetCmd(play.pet(), play.field(), "もも"));

    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    play.driver.tap("PetStateInfoPopupUI/passEatButton");
    play.wait(1.5);
    play.driver.tap("MessageBoxUI/FW_MessageBox_ok");
    play.wait(3);
    EXPECT_EQ(play.pet().state, common::PetState::IDLE);
    EXPECT_EQ(play.pet().woolGrowingTime, 60);
    EXPECT_EQ(play.field().state, common::FieldState::DONE);
    EXPECT_EQ(play.items(common::ItemType::CASH), 9);
}
