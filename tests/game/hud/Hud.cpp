/*
 * Tests what surrounds the farm: the gold counter with its flying coins, the hints, the input
 * modes and the command menu. Winnings are fed in as server answers, and the tests compare the
 * number shown with the coins still in the item layer. The modes are changed through
 * InputModeProxy, whose notices drive the screen, so the order in which observers hear them is
 * tested too. The menu tests cover which entries appear, what they open and what locks them.
 */
#include "Play.h"
#include "common/records/types/Farm.h"
#include "engine/Touch.h"
#include "game/hud/MainUI.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/widgets/UIFlowScrollList.h"

#include <set>

using namespace game;
namespace ItemType = common::ItemType;

namespace {

// The farm's screen, with its HUD.
struct Hud : ::testing::Test {
    Hud() { play.use<InputModeProxy>().update(InputModeProxy::DEFAULT); }

    // Won at something on the farm.
    void win(const common::Id& item, int num, const engine::NodePtr& from) {
        // The answer carries the new total beside the gain: with 100 in hand and 70 won, num is
        // 170 and lastAddedNum is 70.
        const std::string have = std::to_string(play.use<ItemListProxy>().getItemNum(item) + num);
        const std::string answer = R"({"state":"ok","updatedItems":[{"itemTypeId":)" + item.text() +
                                   R"(,"num":)" + have + R"(,"lastAddedNum":)" + std::to_string(num) + "}]}";
        // Takes the same path as an answer from the server; `from` is the node where the coins
        // start.
        play.use<DispatchResponseCmd>().run(*Answer::decode(answer), from);
    }
    // The number on display, which lags behind the owned amount while coins are in the air.
    int64_t shownGold() { return play.use<ItemListProxy>().getShowNum(ItemType::MONEY); }

    // Has to come before the two references below, which are taken from it in the order of
    // declaration.
    Play play;
    engine::Node& farm = *play.use<GameSceneMediator>().farmLayer;
    engine::Node& flying = *play.use<GameSceneMediator>().itemLayer;
};

}

TEST_F(Hud, GoldCountsCoinByCoinAsItLands) {
    const int64_t before = shownGold();
    // 12345 falls into two coins of 5000, two of 1000, three of 100 and one for the remaining 45,
    // which makes the 8 expected below.
    win(ItemType::MONEY, 2 * 5000 + 2 * 1000 + 3 * 100 + 45, farm.add(engine::make<engine::Layer>()));
    EXPECT_EQ(flying.children().size(), 8);
    EXPECT_EQ(shownGold(), before);
    play.until([&] { return shownGold() > before; });
    // The coins land one by one, a 5000 first, and the counter takes up just that coin.
    EXPECT_EQ(shownGold(), before + 5000);
    play.until([&] { return flying.children().empty(); });
    EXPECT_EQ(shownGold(), before + 12345);
}

TEST_F(Hud, WhatComesFromNowhereCountsAtOnce) {
    const int64_t before = shownGold();
    // This layer was never added to the farm, so there is no place on screen for coins to start
    // from, and the counter has to move without them.
    win(ItemType::MONEY, 70, engine::make<engine::Layer>());
    EXPECT_EQ(shownGold(), before + 70);
    EXPECT_TRUE(flying.children().empty());
}

TEST_F(Hud, AHintShowsOnceAndGoesWithTheMode) {
    // Counts the hints by their lines in the dump of the screen; the step of `at` keeps a match
    // from being found twice.
    const auto hints = [&] {
        const std::string screen = play.driver.dump();
        int count = 0;
        for (size_t at = 0; (at = screen.find("  hint", at)) != screen.npos; ++at) ++count;
        return count;
    };
    // Two taps on one button and one on another leave two hints, not three.
    play.driver.tap("RightTopUI/flButton7");
    play.driver.tap("RightTopUI/flButton7");
    play.driver.tap("LeftTopUI/expDescBtn");
    EXPECT_EQ(hints(), 2);
    // Even a redraw of the same mode takes the hints away.
    play.use<InputModeProxy>().redraw(InputModeProxy::DEFAULT);
    EXPECT_EQ(hints(), 0);
    play.driver.tap("RightTopUI/flButton7");
    play.wait(5.6);
    EXPECT_EQ(hints(), 0);
}

TEST_F(Hud, AHugeGainFliesAsAHandfulOfCoinsAndCountsInFull) {
    const int64_t before = shownGold();
    // In coins of 5000 this would be about 400,000 nodes; the flight is held to 50, and the coins
    // together must still add up to the full sum.
    win(ItemType::MONEY, 2'000'000'001, farm.add(engine::make<engine::Layer>()));
    EXPECT_EQ(flying.children().size(), 50);
    play.until([&] { return flying.children().empty(); });
    EXPECT_EQ(shownGold(), before + 2'000'000'001);
}

// Two observers hear of the modes, and the first one answers the shop's mode by setting the diary's.
TEST_F(Hud, EachModeIsToldToAllBeforeTheNext) {
    using enum InputModeProxy::Mode;
    auto& mode = play.use<InputModeProxy>();
    std::string first, second;
    const auto watch = [&](std::string& story, bool answers) {
        // `answers` is captured by value because the parameter is gone when a notice arrives;
        // `story` refers to the caller's string, which lives on.
        return play.game.notices().observe(InputModeProxy::UPDATE, [&, answers] {
            story += mode.currentUIState() + " ";
            if (answers && mode.is({SHOP_PET_WINDOW})) mode.reenter(SHEPHERD_DIARY_SHEEP);
        });
    };
    // Declared in one statement, they are registered from left to right, so the one that answers
    // hears each notice first.
    const auto one = watch(first, true), two = watch(second, false);
    mode.update(DEFAULT);
    EXPECT_EQ(first, "") << "nothing has changed";
    mode.redraw(DEFAULT);
    mode.update(SHOP_PET_WINDOW);
    // Reentering goes through the default mode, which gives the last two words. The second
    // observer must hear the shop before them, although the first one has answered from within
    // that notice.
    EXPECT_EQ(first, "default shopPet default ShepherdDiarySheep ");
    EXPECT_EQ(second, first);
    first.clear();
    mode.update(PLANTING_FROM_SHOP, InputModeProxy::Planting());
    mode.update(PLANTING_FROM_SHOP, InputModeProxy::Planting());
    mode.update(PLANTING_FROM_SHOP);
    // The mode stays the same, but each of the three updates gives or drops a parameter and is
    // therefore told.
    EXPECT_EQ(first, "plantTargetSelect plantTargetSelect plantTargetSelect ");
}

TEST_F(Hud, HarvestingEndsAtTheSixthTickWithoutATouch) {
    auto& mode = play.use<InputModeProxy>();
    const auto ticks = [&](int count) {
        while (count-- > 0) play.outside.send(GameTimer::PROXY_TIMER, 1);
        return mode.currentInputMode();
    };
    mode.update(InputModeProxy::HARVEST_TARGET_SELECT);
    EXPECT_EQ(ticks(5), InputModeProxy::HARVEST_TARGET_SELECT);
    // The end of a touch starts the count again: without that, the very next tick would be the
    // sixth.
    play.engine.touches().onScreenTouchEnded(nullptr);
    EXPECT_EQ(ticks(5), InputModeProxy::HARVEST_TARGET_SELECT);
    EXPECT_EQ(ticks(1), InputModeProxy::DEFAULT);
}

TEST_F(Hud, NeitherATouchNorAStoryBringsItBackDuringACutScene) {
    auto& mode = play.use<InputModeProxy>();
    auto& effects = play.use<EffectStateProxy>();
    effects.setEffect({EffectStateProxy::PET_UPGRADE});
    mode.update(InputModeProxy::HIDE_UI);
    // Normally the end of a touch brings the hidden HUD back; while the effect runs, neither this
    // nor the story's state may change the mode.
    play.engine.touches().onScreenTouchEnded(nullptr);
    mode.updateState("editMode");
    EXPECT_EQ(mode.currentInputMode(), InputModeProxy::HIDE_UI);

    // Once the end of the effect is announced, the same two calls work again.
    play.outside.send(EffectEventHandler::finishOf(EffectStateProxy::PET_UPGRADE));
    play.engine.touches().onScreenTouchEnded(nullptr);
    EXPECT_EQ(mode.currentInputMode(), InputModeProxy::DEFAULT);
    mode.updateState("editMode");
    EXPECT_EQ(mode.currentInputMode(), InputModeProxy::EDIT_MODE);
}

TEST(CommandMenu, FollowsTheFarmOnScreenAndLeavesOutHiddenEntries) {
    Play play;
    auto& menu = play.use<MainUIMediator>();
    menu.setCommand(MainUIMediator::DIARY, {[] {}});
    menu.setCommand(MainUIMediator::TRADE, {[] {}});
    // The diary has a command but its lock hides it, so it must be missing from the menu rather
    // than shown as locked.
    play.use<EnvironmentData>().uiLockInfoList = decltype(EnvironmentData::uiLockInfoList)(
        std::vector<common::UiLockInfo>{{.id = "diaryBtn", .lockStyle = common::LockStyle::HIDE}});
    const auto shown = [&] {
        std::string ids;
        // Joined without separators, so a result of "trade" also proves that the other two are
        // absent.
        for (const char* id : {"diary", "trade", "home"})
            if (menu.slotOf(id)) ids += id;
        return ids;
    };
    menu.refreshMenu();
    EXPECT_EQ(shown(), "trade");
    // On another player's farm the way home replaces the owner's entries.
    play.use<LoadFriendDataCmd>().run(1);
    play.wait(3);
    EXPECT_EQ(shown(), "home");
    play.run("menu home", "wait 3");
    EXPECT_EQ(shown(), "trade");
}

TEST(CommandMenu, AnEntryLeadsToItsModeWithItsSound) {
    using enum InputModeProxy::Mode;
    const auto BASIC = SoundMediator::BUTTON_BASIC.file, MENU = SoundMediator::POP_MENU.file;
    const struct {
        std::string id;
        InputModeProxy::Mode mode;
        std::string_view sound;
    } CASES[] = {
        {"guest", GUESTBOOK_WINDOW, BASIC},      {"friend", FRIEND_LIST, BASIC},
        {"achieve", ACHEIVE_WINDOW, MENU},       {"diary", SHEPHERD_DIARY_SHEEP, MENU},
        {"trade", TRADEPET_WINDOW, MENU},        {"battle", CHARM_BATTLE_MAIN, MENU},
        {"make", COMBINATION_MAGI_WINDOW, MENU}, {"edit", EDIT_MODE, MENU},
        {"inven", INVENTORY_ITEM_WINDOW, MENU},  {"shop", SHOP_PET_WINDOW, MENU},
    };
    Play play;
    // Without the locks, each entry opens whatever the quests say.
    play.use<EnvironmentData>().uiLockInfoList = {};
    // An entry may set off several sounds, so the test asks whether the right one is among them.
    std::set<std::string_view> heard;
    const auto listening = play.game.notices().observe(
        SoundMediator::PLAY_EFFECT, [&](const SoundEffectInfo& sound) { heard.insert(sound.file); });
    for (const auto& entry : CASES) {
        heard.clear();
        play.run("menu " + entry.id, "wait 0.5");
        EXPECT_EQ(play.use<InputModeProxy>().currentInputMode(), entry.mode) << entry.id;
        EXPECT_TRUE(heard.contains(entry.sound)) << entry.id;
        // Each entry has to start from the farm's screen, not from the window of the one before.
        play.use<InputModeProxy>().update(DEFAULT);
    }
}

TEST(CommandMenu, IsOpenAgainAfterAnyScreen) {
    Play play(VETERAN);
    for (const std::string entry : {"guest", "option"}) {
        play.run("menu " + entry, "wait 1");
        play.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
        play.wait(1);
        EXPECT_TRUE(play.use<MainUIMediator>().isOpen()) << entry;
    }
    auto& mode = play.use<InputModeProxy>();
    // Even if the HUD was hidden before the level-up, the default mode has to open the menu again.
    for (const auto before : {InputModeProxy::DEFAULT, InputModeProxy::HIDE_UI}) {
        mode.update(before);
        mode.update(InputModeProxy::LEVEL_UP); // it keeps the farm's screen, but not the menu
        EXPECT_FALSE(play.use<MainUIMediator>().isOpen());
        mode.update(InputModeProxy::DEFAULT);
        EXPECT_TRUE(play.use<MainUIMediator>().isOpen());
    }
}

TEST(CommandMenu, ALockedEntryNamesItsQuestAndOpensWithIt) {
    Play play;
    int opened = 0;
    auto& menu = play.use<MainUIMediator>();
    menu.setCommand(MainUIMediator::DIARY, {[&] { ++opened; }});
    menu.refreshMenu();
    play.run("menu diary", "wait 0.5");
    EXPECT_EQ(opened, 0);
    // The text names the quest and says that finishing it opens the entry.
    EXPECT_TRUE(play.shows("「はじめまして、子ひつじ」を終えると"));

    // The quest is completed in the game's own list, and the command set before has to run at the
    // next tap without being set again.
    play.use<OwnerQuestInfoProxy>().updateList(
        {{.questTypeId = "1000", .state = common::QuestState::COMPLETE}});
    play.run("farm", "menu diary");
    EXPECT_EQ(opened, 1);
}
