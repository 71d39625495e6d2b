/*
 * Plays through the care of sheep on the farm and on the card that shows one of them. Shepherd
 * lets time pass until a pet has a wish, taps the figure and checks that the wish is gone; the
 * PetCare tests build on that for growth, meals and refusals. The PetCard tests open the card by
 * selecting a pet and then tap buttons by name, or fixed points where it matters what lies there
 * at that moment. Many waits are chosen to fall in the middle of a meal or after its end, so their
 * lengths are part of the test.
 */
#include "Play.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/pets/PetStateInfoPopupMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "lanholm/farm/FarmFacade.h"

using namespace game;
using Wish = PetWishType;

namespace {

// A player with their first lamb, who does everything by taps.
struct Shepherd : Play {
    using Play::Play;

    // Looked up anew at each call, so that the loop in waitFor() and the checks after a tap see
    // the present state.
    const PetInstanceInfo& pet() { return use<CurrentPetListProxy>().getList().front(); }
    int64_t items(int typeId) { return use<ItemListProxy>().getItemNum(typeId); }

    // Gives up after 1000 rounds. The clock jumps by 20 in a round to bring the wish on sooner,
    // and the wait after it gives the game a heartbeat in which to notice.
    void waitFor(Wish wish) {
        for (int i = 0; i < 1000 && pet().wish != wish; ++i) {
            // A sheep left alone for long asks for a touch by chance, at some heartbeat, not by the clock.
            if (wish != Wish::TOUCH) driver.moveClock(20);
            wait(1.1); // a heartbeat
        }
        // A failed ASSERT leaves this function alone, not the test: grant() would still go on to
        // tap the pet.
        ASSERT_EQ(pet().wish, wish);
    }
    void tapPet() {
        app.farm().setPetPosition(makePetId(pet()), {0, -240}); // in front of houses and balloons
        const auto figure = app.farm().getPet(makePetId(pet()));
        // The focus brings the pet on screen, and the release keeps the camera from staying tied
        // to it. Both come before toWorld(), since the point to tap depends on where the camera
        // stands.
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
        // Checked before each of the three wishes, so after 0, 1 and 2 of them the lamb must still
        // be small; the third makes it grow up.
        EXPECT_EQ(grownUp, 0);
        play.grant(Wish::JJUJJU);
    }
    EXPECT_EQ(grownUp, 1);
    EXPECT_FALSE(play.use<PetRules>().isBaby(play.pet()));

    play.waitFor(Wish::FEED);
    play.tapPet(); // opens its card, with the food beside it
    play.driver.tap("EatFruitsSlot");
    play.wait(0.5);
    // The second tap comes half a second into the meal. A second helping would show in the exact
    // count of item 101 below, and a tap that fell through beside the card would have closed it.
    play.driver.tapAgain(); // the hand is quicker than the sheep
    play.wait(2);
    EXPECT_EQ(play.items(101), 4);
    EXPECT_TRUE(play.driver.sees("PetStateInfoPopupUI"));
    play.driver.tap("PetStateInfoPopupUI/touchedLayerForBackground");

    play.grant(Wish::HARVEST);
    EXPECT_EQ(play.items(common::ItemType::MONEY), 1010);
    play.grant(Wish::BATH);
    play.grant(Wish::TOUCH);
}

TEST(PetCare, ALambGrowsUpBeforeThePlayersEyes) {
    for (const bool looksAway : {false, true}) {
        // The lamb lacks one growth point, so a single tap on the button makes it grow up. The
        // adult is there to give the arrow another sheep to turn to.
        Shepherd play(R"({"pets": [{"growPoint": 2, "passFeedComplete": 99}, {"adult": true}]})");
        const auto lamb = makePetId(play.pet());
        const auto isCelebrated = [&] { return play.use<EffectStateProxy>().isRunning(); };
        play.use<SelectedObjectProxy>().setSelectedObject(lamb);
        play.driver.tap("PetStateInfoPopupUI/fw_QVN_pet_do_btn");
        if (looksAway) play.driver.tap("PetStateInfoPopupUI/nextButton");
        play.wait(3);
        // If the card still shows the lamb, the celebration starts at once; if the player has
        // turned to the other sheep, it waits until the card is closed. In both cases the figure
        // on the farm is still the small one here and is an adult by the end of the celebration.
        EXPECT_EQ(isCelebrated(), !looksAway);
        EXPECT_EQ(play.app.farm().getPetGrowState(lamb), Lanholm::PET_GROW_STATE_BABY3);
        play.use<SelectedObjectProxy>().setSelectedObject({});
        play.wait(1);
        EXPECT_TRUE(isCelebrated());
        play.wait(13);
        EXPECT_FALSE(isCelebrated());
        EXPECT_EQ(play.app.farm().getPetGrowState(lamb), Lanholm::PET_GROW_STATE_ADULT);
    }
}

TEST(PetCare, ARefusalCostsNothingAndLocksNothing) {
    Shepherd play;
    play.waitFor(Wish::JJUJJU);
    // The server grants the wish here while the game still shows it, so the tap that follows is
    // refused. The growth point must then be 1 and not 2, and the wish must vanish from the game
    // as well.
    play.ask(JjujjuPetCmd(play.pet())); // on another device
    play.tapPet();
    play.wait(3);
    EXPECT_EQ(play.pet().growPoint, 1);
    EXPECT_EQ(play.pet().wish, Wish::NONE);
    play.driver.tap("MessageBoxUI/FW_MessageBox_confirm");
    // Shows that the refusal has left nothing locked: the next wish is granted in the usual way
    // and brings the second point.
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
    // All 60 seconds of wool are there although only a few have passed, so the meal counts as
    // finished and not as broken off.
    EXPECT_EQ(play.pet().woolGrowingTime, 60);
    EXPECT_EQ(play.field().state, common::FieldState::DONE);
    EXPECT_EQ(play.items(common::ItemType::CASH), 9);
}

// Breed 1 is grown with 3 growth points, has 60 seconds of wool, and wants a bath after 1200 seconds.
TEST(PetCard, SaysWhatIsMostUrgent) {
    Play play;
    PetCard card(play.game);
    // The rows pit states against each other: fright comes before dirt, dirt before hunger, and
    // hunger before ripe wool. Wool from the last meal counts only as far as the time since then:
    // of 20 seconds added, 15 have passed, and 15 of 60 is 25.00%. With 90 added and 70 passed it
    // would be more than the whole, so the card stops at 100.00%. A lamb shows its growth instead,
    // 1 of 3 points as 33.33%.
    const struct {
        const char *pet, *line, *detail;
        bool button, food, complete;
    } CASES[] = {
        {R"({"growPoint": 1})", "PET_STATUS_WELL", "33.33%", false, false, false},
        {R"({"growPoint": 1, "passFeedComplete": 99})", "PET_STATUS_HUNGRY", "", true, false, false},
        {R"({"growPoint": 3, "passFeedComplete": 1})", "PET_STATUS_HUNGRY", "", true, true, false},
        {R"({"growPoint": 3, "passFeedComplete": 1, "woolGrowingTime": 60})", "PET_STATUS_HUNGRY", "100.00%",
         true, true, true},
        {R"({"growPoint": 3, "woolGrowingTime": 20, "lastAddedWoolGrowingTime": 20, "passFeedComplete": 15})",
         "PET_STATUS_WELL", "25.00%", false, false, false},
        {R"({"growPoint": 3, "woolGrowingTime": 90, "lastAddedWoolGrowingTime": 90, "passFeedComplete": 70})",
         "PET_STATUS_WELL", "100.00%", true, false, true},
        {R"({"growPoint": 3, "woolGrowingTime": 30, "passFeedComplete": 1, "passBath": 1201})",
         "PET_STATUS_DIRTY", "50.00%", true, false, false},
        {R"({"growPoint": 3, "passBath": 1201, "state": "frighten"})", "PET_STATUS_ILL", "0.00%", true, false,
         false},
        {R"({"growPoint": 3, "passFeedComplete": 1, "state": "eat"})", "PET_STATUS_EAT", "", false, false,
         false},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.pet);
        // The same card shows all the rows in turn, so a button or bar left over from the row
        // before would fail the next one.
        auto pet = common::fromText<PetRecord>(each.pet);
        pet.petTypeId = 1;
        pet.wishItem = 101;
        card.updateOwnerPetUI(pet);
        EXPECT_EQ(card.getComponent("fw_QVN_pet_state_txt")->text(),
                  play.use<LocalizeManager>().getString(each.line));
        // An empty detail is found in any text, so rows with "" leave the label unchecked.
        EXPECT_NE(card.getComponent("fw_QVN_pet_state_label")->text().find(each.detail), std::string::npos);
        EXPECT_EQ(card.isVisible("fw_QVN_pet_do_btn"), each.button);
        // The food counts as offered when its popup stands left of x = 480; its position is what
        // tells, not its visibility.
        EXPECT_EQ(card.getComponent("PetFeedPopup")->position().x < 480, each.food);
        EXPECT_EQ(card.isVisible("fw_QVN_progressbar_complete"), each.complete);
    }
}

TEST(PetCard, PagesFeedsAndClosesOnlyByATapBesideIt) {
    Shepherd play(
        R"({"pets": [{"adult": true, "passFeedComplete": 99, "wishItem": 101},
                     {"adult": true, "passFeedComplete": 99}], "items": [[101, 2]]})");
    auto& popup = play.use<PetStateInfoPopupMediator>();
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    // With two sheep, 0 and 1, going back from the first wraps round to the last, and going on
    // from there wraps to the first again.
    for (const auto& [arrow, petId] : {std::pair{"prevButton", 1}, {"nextButton", 0}}) {
        play.driver.tap(std::string("PetStateInfoPopupUI/") + arrow);
        EXPECT_EQ(popup.selectedPet()->petId, petId);
    }
    play.driver.tap(engine::Point{200, 40});
    const engine::Point view = play.app.farm().getGameViewPosition();
    // Starts at the very point whose tap closes the card at the end of this test. A drag from
    // there must move the farm and leave the card open.
    play.driver.drag({100, 250}, {200, 250});
    ASSERT_TRUE(popup.isOpen());
    EXPECT_GT(play.app.farm().getGameViewPosition().x, view.x + 50);

    play.driver.tap("PetStateInfoPopupUI/fw_QVN_pet_do_btn");
    EXPECT_EQ(play.items(101), 1); // before the answer is applied
    EXPECT_FALSE(play.driver.sees("PetStateInfoPopupUI/itemList"));
    play.wait(2);
    EXPECT_EQ(play.serverItems(101), 1);
    EXPECT_EQ(popup.selectedPet()->petId, 1) << "the other hungry one is next";
    play.driver.tap(engine::Point{100, 250});
    EXPECT_FALSE(popup.isOpen());
}

TEST(PetCard, BriskTapsFeedOneSheepAfterTheOther) {
    const std::string hungry = R"({"adult": true, "passFeedComplete": 99, "wishItem": 101})";
    Shepherd play(R"({"items": [[101, 9]], "pets": [)" + hungry + "," + hungry + "," + hungry + "]}");
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    // A fixed point, so that a tap lands on whatever is there at the time. Nine taps in over five
    // seconds meet three hungry sheep, and just three meals may be paid: 9 - 3 = 6.
    const engine::Point button{373, 50};
    for (int i = 0; i < 9; ++i) {
        play.driver.tap(button);
        play.wait(0.6);
    }
    EXPECT_EQ(play.serverItems(101), 6);
}

TEST(PetCard, LeavesNoCoverBehindWhenItClosesDuringAMeal) {
    Shepherd play(
        R"({"pets": [{"adult": true, "passFeedComplete": 99, "wishItem": 101}, {}], "items": [[101, 9]]})");
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    play.driver.tap("PetStateInfoPopupUI/fw_QVN_pet_do_btn");
    play.wait(0.5);
    play.driver.tap(engine::Point{100, 250});
    play.wait(3);
    play.use<SelectedObjectProxy>().setSelectedObject(
        makePetId(play.use<CurrentPetListProxy>().getList().back()));
    // The lamb on the card is offered no food, so this point lies beside the card and the tap must
    // close it. A cover left from the broken-off meal would catch the tap.
    play.driver.tap(engine::Point{470, 180}); // where another sheep's food would be
    EXPECT_FALSE(play.driver.sees("PetStateInfoPopupUI"));
}

TEST(PetCard, GoesOnToTheNextHungrySheepThoughItWasReopenedDuringTheMeal) {
    const std::string hungry = R"({"adult": true, "passFeedComplete": 99, "wishItem": 101})";
    Shepherd play(R"({"items": [[101, 9]], "pets": [)" + hungry + "," + hungry + "]}");
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    play.run("tap PetStateInfoPopupUI/fw_QVN_pet_do_btn", "wait 0.5");
    play.driver.tap(engine::Point{100, 250});
    // The card has to be closed by now, or selecting the same sheep again would not reopen
    // anything.
    ASSERT_FALSE(play.driver.sees("PetStateInfoPopupUI"));
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    play.until([&] { return play.use<PetStateInfoPopupMediator>().selectedPet()->petId == 1; });
}

TEST(PetCard, ShearsASheepWhileItEats) {
    Shepherd play(
        R"({"pets": [{"adult": true, "woolGrowingTime": 60, "passFeedComplete": 99}], "items": [[101, 9]]})");
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    // The food is tapped first, and the button half a second later, while the sheep is still
    // eating; its full wool must come off all the same.
    play.run("wait 0.1", "tap EatFruitsSlot", "wait 0.5", "tap PetStateInfoPopupUI/fw_QVN_pet_do_btn",
             "wait 3");
    EXPECT_NE(play.pet().wish, Wish::HARVEST);
}

TEST(PetCard, AnArrowSkipsNoSheepWhenTheCardHasJustTurnedByItself) {
    const std::string hungry = R"({"adult": true, "passFeedComplete": 99, "wishItem": 101})";
    Shepherd play(R"({"items": [[101, 9]], "pets": [)" + hungry + "," + hungry + "," + hungry + "]}");
    const auto shown = [&] { return play.use<PetStateInfoPopupMediator>().selectedPet()->petId; };
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    play.driver.tap("PetStateInfoPopupUI/fw_QVN_pet_do_btn");
    play.until([&] { return shown() == 1; });
    // The card has just gone from sheep 0 to 1 by itself, so a tap meant to leave sheep 0 already
    // has its wish and must not lead on to 2. The tap after it turns the page as usual.
    play.driver.tap("PetStateInfoPopupUI/nextButton");
    EXPECT_EQ(shown(), 1);
    play.driver.tap("PetStateInfoPopupUI/nextButton");
    EXPECT_EQ(shown(), 2);
}

TEST(PetCard, OffersNoFoodToASheepThatEats) {
    const std::string hungry = R"({"adult": true, "passFeedComplete": 99, "wishItem": 101})";
    Shepherd play(R"({"items": [[101, 9]], "pets": [)" + hungry + "," + hungry + "]}");
    play.use<SelectedObjectProxy>().setSelectedObject(makePetId(play.pet()));
    play.run("wait 0.1", "tap EatFruitsSlot", "wait 0.5", "tap PetStateInfoPopupUI/nextButton");
    EXPECT_TRUE(play.driver.sees("EatFruitsSlot"));
    play.run("tap PetStateInfoPopupUI/prevButton");
    EXPECT_FALSE(play.driver.sees("EatFruitsSlot"));

    play.run("tap PetStateInfoPopupUI/nextButton", "tap EatFruitsSlot", "wait 0.7"); // the first has finished
    // A tap here closes a card that has no food to offer, as seen above. Right after a meal has
    // begun, the place must still belong to the card, or a quick second tap would close it.
    play.driver.tap(engine::Point{470, 180});                                        // where the food was
    EXPECT_TRUE(play.driver.sees("PetStateInfoPopupUI"));
}
