/*
 * Checks that the celebrations, a pet's scenes and the party for a new level, play in turn, play
 * once and leave no trace. The tests bring about the occasion through the proxies, the effect
 * queue or the server, and then let the game run until `EffectStateProxy` shows the awaited state.
 * Those of the fixture can compare the farm with how it was before; the `LevelUps` tests start a
 * game of their own, as they need other data or restart it.
 */
#include "Play.h"
#include "common/rules/Levels.h"
#include "game/features/levels/LevelUpWindowMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/PopupWindowManager.h"
#include "lanholm/Installation.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

using namespace game;
using Effect = EffectStateProxy;

namespace {

// The order of the members matters: `farm`, `effect` and `pet` are taken from `play`, and `before`
// uses `farm`, so each must stay below what it needs.
struct GreatMoments : testing::Test {
    Play play;
    Lanholm::FarmFacade& farm = play.app.farm();
    Effect& effect = play.use<Effect>();
    const Lanholm::PetKey pet = makePetId(play.use<CurrentPetListProxy>().getList().front());

    // The player's zoom and pan.
    std::pair<float, engine::Point> view() const {
        return {farm.getGameZoomLayer()->scaleX(), farm.getGameObjectLayer()->position()};
    }
    // The zoom is changed before the view is noted, so that a scene which merely returns to a
    // standard zoom, not to the player's, is found out.
    const std::pair<float, engine::Point> before = [this] {
        farm.getGameZoomLayer()->setScale(0.7f);
        return view();
    }();

    // For use once no effect is running. The half second lets the last of the scene settle before
    // the view, popups, input mode, HUD and touch are checked.
    void expectEverythingAsBefore() {
        play.wait(0.5);
        EXPECT_EQ(view(), before);
        EXPECT_FALSE(play.use<PopupWindowManager>().isOpen());
        EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::DEFAULT}));
        EXPECT_TRUE(play.use<MainUIMediator>().isOpen());
        EXPECT_TRUE(farm.takesTouch({240, 160}));
    }
};

}

// Whatever becomes of the pet meanwhile, its scene ends, leaves nothing behind and lets the next one play.
TEST_F(GreatMoments, OfAPetEndInAnyCase) {
    // A copy, not a reference, since it must outlive the removal of the pet in order to bring it
    // back.
    const PetRecord record = *play.use<CurrentPetListProxy>().find(pet);
    const std::function<void()> STAYS = [] {};
    const std::function<void()> IS_DRAWN_ANEW = [&] { play.use<CurrentPetListProxy>().update({record}); };
    const std::function<void()> LEAVES = [&] { play.use<CurrentPetListProxy>().removeList({record}); };
    engine::Node* const meadow = farm.getPet(pet)->parent();
    for (const auto type : {Effect::PET_GROW_UP, Effect::PET_QUAILTY_UP, Effect::PET_QUAILTY_FULL_UP}) {
        for (const auto* meanwhile : {&STAYS, &IS_DRAWN_ANEW, &LEAVES}) {
            // Brings the pet back if the round before removed it. The figure and the number of
            // things on the meadow are only worth noting after that.
            IS_DRAWN_ANEW();
            const size_t things = meadow->children().size();
            const engine::Point place = farm.getPet(pet)->position();
            effect.reserveEffect({type, pet, 1});
            // Waits behind the first scene. The queue becomes idle only when both are over, so a
            // scene that got stuck would hold up the test.
            effect.reserveEffect({Effect::PET_QUAILTY_UP, pet, 2});
            play.wait(5);
            // The first scene must still be playing after five seconds, so that the change strikes
            // in the middle of it.
            EXPECT_EQ(effect.getEffectType(), type);
            (*meanwhile)();
            play.until([&] { return !effect.isRunning(); });
            expectEverythingAsBefore();
            const auto figure = farm.getPet(pet);
            EXPECT_EQ(figure == nullptr, meanwhile == &LEAVES);
            // The comparison counts as 1 or 0: of 12 things, 11 must be left if the pet went away,
            // and 12 otherwise. Anything that a scene forgot to remove would show here.
            EXPECT_EQ(meadow->children().size(), things - (meanwhile == &LEAVES));
            if (!figure) continue;
            EXPECT_EQ(figure->parent(), meadow);
            EXPECT_TRUE(figure->visible());
            // The place is compared only if the figure was left alone; one that was drawn anew may
            // stand elsewhere.
            EXPECT_TRUE(meanwhile != &STAYS || (figure->position() - place).length() < 5);
        }
    }
}

TEST_F(GreatMoments, TwoNewStarsInOneTickPlayInTurnWithoutTheHud) {
    auto& pets = play.use<OwnerPetListProxy>();
    // Two copies of one sheep, told apart by the id alone.
    PetRecords two(2, pets.getList().front());
    two[1].petId = 501;
    pets.updateList(two);
    play.use<CurrentPetListProxy>().updateList(two);
    play.wait(1.5);
    for (PetRecord& sheep : two) sheep.quality = 100000;
    // A single update raises both, so both scenes fall due together. The loop below then awaits
    // them in the order of the list, and the HUD must be hidden during each.
    pets.updateList(two);
    for (const PetRecord& sheep : two) {
        play.until([&] { return effect.getParam().pet == makePetId(sheep); });
        EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::HIDE_UI}));
    }
}

TEST_F(GreatMoments, EnoughExperienceLeadsToTheNextLevelAndAParty) {
    auto& items = play.use<ItemListProxy>();
    const auto gold = items.getItemNum(common::ItemType::MONEY);
    std::vector<int64_t> flights;
    const auto coins =
        play.game.notices().observe(ItemListProxy::ITEM_GET, [&](const auto& won, const auto&) {
            for (const common::ItemRecord& item : won)
                if (item.itemTypeId == common::ItemType::MONEY) flights.push_back(item.lastAddedNum);
        });
    const int span = common::getLevelSpan(1, play.use<EnvironmentData>().settings);
    play.server.command("give " + play.account.userId.text() + " 7 " + std::to_string(span));
    play.login();
    play.clock.advance(3600);
    play.outside.runAsyncCmd(JjujjuPetCmd(*play.use<CurrentPetListProxy>().find(pet)));
    play.until([&] { return effect.getEffectType() == Effect::LEVEL_UP; });
    EXPECT_EQ(play.use<OwnerInfoProxy>()->level, 2);

    // Two guests join the farm's current list, though not the owner's. They must be there before
    // the party hands out its gold, which comes in one share for each sheep.
    common::PetRecord guest = *play.use<CurrentPetListProxy>().find(pet);
    for (const int id : {501, 502}) {
        guest.petId = id;
        play.use<CurrentPetListProxy>().updateList({guest});
    }

    play.driver.tap("LevelupWindowUI/fwQVN_Levelup_confirm"); // too early, while all is still wrapped up
    play.wait(3);
    // The early tap must have had no effect; only the second one, three seconds later, closes the
    // window.
    EXPECT_TRUE(play.driver.sees("LevelupWindowUI/LevelUpWindow"));
    play.driver.tap("LevelupWindowUI/fwQVN_Levelup_confirm");
    play.until([&] { return !effect.isRunning(); });
    expectEverythingAsBefore();
    // The whole 200 must arrive, although three sheep bring only 200 / 3 = 66 each, 198 together.
    // That is why the number on show is compared as well, once the flights are over: it mustn't
    // stay 2 short.
    EXPECT_EQ(items.getItemNum(common::ItemType::MONEY), gold + 200);
    EXPECT_EQ(flights, std::vector<int64_t>({66, 66, 66})); // a share from each sheep
    play.wait(5);
    EXPECT_EQ(items.getShowNum(common::ItemType::MONEY), items.getItemNum(common::ItemType::MONEY));
    EXPECT_FALSE(effect.isRunning()); // one level, one party
}

// The celebration needs no further deed at home, where the names of guests may still be on their way.
TEST(LevelUps, EarnedOnAVisitAreCelebratedAtHome) {
    Play play(R"({"pets": [{"adult": true, "helpFriendUserId": 1}]})");
    const auto& effect = play.use<Effect>();
    play.run("visit koharu", "wait 5");
    play.server.command("give " + play.account.userId.text() + " 7 100");
    play.run("menu home");
    play.until([&] { return effect.getEffectType() == Effect::LEVEL_UP; });
    EXPECT_GT(play.use<OwnerInfoProxy>()->level, 1);
}

TEST(LevelUps, CutOffByTheEndOfTheGameAreCelebratedOnceAfterTheNextStart) {
    Play play;
    // Fetches the proxy at each call instead of keeping a reference, because a restart ends the
    // game that it belongs to.
    const auto isCelebrated = [&] { return play.use<Effect>().getEffectType() == Effect::LEVEL_UP; };
    // Holds back the popups, so that the level can rise without being celebrated. This is the
    // state in which the first restart cuts the game off.
    const Token busy = play.use<PopupWindowManager>().hold();
    play.server.command("give " + play.account.userId.text() + " 7 100");
    play.login();
    play.until([&] { return play.use<OwnerInfoProxy>()->level > 1; });
    EXPECT_FALSE(isCelebrated());
    play.app.restartGame("main");
    play.until(isCelebrated);
    play.app.restartGame("main"); // before the player has confirmed it
    // Without this wait, the check below could still see the party of the old game and pass at
    // once.
    play.wait(0.02);              // the old game ends with the frame
    play.until(isCelebrated);
    play.run("farm");
    play.app.restartGame("main");
    play.wait(0.02);
    play.until([&] { return play.use<OwnerInfoProxy>()->level > 1; });
    play.wait(1);
    // The level is above 1 at this start as well, so the level alone mustn't bring the window
    // back.
    EXPECT_FALSE(play.use<LevelUpWindowMediator>().isExistInQueue());
}

TEST_F(GreatMoments, ALevelThatTheServerDeniesIsNotAskedForAgainAndAgain) {
    int requests = 0;
    // Counts the requests for a new level and passes everything on to the session, so that the
    // game otherwise gets its usual answers.
    play.app.network().answerBy(play.app.installation().getApiBaseURL(),
                                [&](const Lanholm::HttpRequest& request) {
                                    if (request.url.find("levelUp.php") != std::string::npos) ++requests;
                                    return play.session.answer(request);
                                });
    play.use<ItemListProxy>().updateItemList(
        {{common::ItemType::EXP, 1000}}); // the server knows nothing of it
    play.outside.send(DispatchResponseCmd::CHECK_LEVEL_UP);
    play.wait(3);
    // The client goes on believing that it has the experience, so within these three seconds
    // nothing but the denial keeps it from asking again.
    EXPECT_EQ(requests, 1);
    EXPECT_FALSE(effect.isRunning());
}
