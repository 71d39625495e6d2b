/*
 * Tries how windows, popups and screens take turns: what opens at once, what has to wait, and what
 * is dropped when something closes. Three small modules stand in for real features. They write
 * down what they are told, so that a test can compare a whole history with one string or number.
 * Input modes are the state they share, as changing the mode opens and closes screens and holds
 * back popups. The last tests go through real windows by taps and network answers.
 */
#include "Play.h"
#include "engine/Touch.h"
#include "game/hud/HudScreen.h"
#include "game/lib/CommandLauncher.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Popup.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

using namespace game;

namespace {

// Each letter that opens adds its name to opened. Two names are special: "torn" throws while
// opening and "empty" closes itself there, so that the queue can be seen to go on after either.
// The using lines make two helpers of Popup public for the tests.
struct Letter : Popup<std::string> {
    explicit Letter(Game& game)
        : Popup(game, {.layout = "EffectPopup"}) {}
    using Popup::after;
    using Popup::whileOpen;

    void onOpen() override {
        if (param() == "torn") throw std::runtime_error("a torn letter");
        if (param() == "empty") return close();
        opened += param();
    }
    std::string opened;
};

// Writes its life as text: a bracket for opening and closing, and between them the state of the
// layout each time a tab is entered.
struct Diary : HudScreen {
    explicit Diary(Game& game)
        : HudScreen(game, {InputModeProxy::HIDE_UI, InputModeProxy::FRIEND_LIST}) {}

    void onOpen() override { story += "("; }
    void onTabEnter() override { story += layout().currentState() + " "; }
    void onClose() override { story += ")"; }
    std::string story;
};

// A later feature that binds a button in the window of an earlier one.
struct Guest : Module {
    explicit Guest(Game& game)
        : Module(game) {
        static constexpr Binding<Guest> BINDINGS[] = {
            {"OptionWindowUI", "default", "btn_bgm_on", UiEventKind::TOUCH_END, &Guest::onTap},
            {"OptionWindowUI", "default", "btn_exit", UiEventKind::TOUCH_END, &Guest::onTap},
        };
        use<UiEvents>().bind(*this, BINDINGS);
    }
    void onTap(const UiEvent&) { ++taps; }
    int taps = 0;
};

}

TEST(Popups, OpenOneByOneInTheirOrder) {
    Play play;
    auto& letter = play.use<Letter>();
    const auto& layer = play.use<GameSceneMediator>().popupLayer;
    // "a" opens at once, whatever its number, because nothing else is open. Among those that wait
    // a smaller number goes first, so "torn" passes the two with 10.
    for (const auto& [name, priority] : {std::pair{"a", 200}, {"b", 10}, {"c", 10}, {"torn", 1}})
        letter.show(name, priority);
    EXPECT_EQ(letter.opened, "a") << "the open one stays";
    // This mode hides the layer but doesn't stop the queue: closing "a" opens "c" in the hidden
    // layer, and it is seen once the mode is back to DEFAULT.
    play.use<InputModeProxy>().update(InputModeProxy::RETURN_HOME_LOADING);
    EXPECT_FALSE(layer->visible());
    letter.close(); // "torn" is passed over; it had overtaken "b", which now stands behind "c"
    EXPECT_EQ(letter.opened, "ac");
    EXPECT_EQ(layer->children().size(), 1u);
    play.use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    EXPECT_TRUE(layer->visible());
    letter.close();
    EXPECT_EQ(letter.opened, "acb");
    letter.close();
    EXPECT_TRUE(layer->children().empty());
    EXPECT_FALSE(letter.isExistInQueue());
}

TEST(Popups, WhatComesByItselfWaitsForTheBareFarm) {
    using enum InputModeProxy::Mode;
    Play play(VETERAN);
    auto& letter = play.use<Letter>();
    auto& mode = play.use<InputModeProxy>();
    const auto in = [&](InputModeProxy::Mode busy) { return [&mode, busy] { mode.update(busy); }; };
    const auto toFarm = in(DEFAULT);
    const auto askServer = [&] { play.outside.runAsyncCmd({"getPostboxList.php", {{"userId", PLAYER}}}); };
    // Each case makes the farm busy in its own way and ends that again. Modes can be set directly;
    // the others need real taps, visits, touches or network trouble, and their waits give
    // animations and answers time to finish.
    const struct {
        const char* name;
        std::function<void()> begin, end;
    } CASES[] = {
        {"a row of fields", in(HARVEST_TARGET_SELECT), toFarm},
        {"the shop", in(SHOP_ITEM_WINDOW), toFarm},
        {"the battle panel", in(CHARM_BATTLE_MAIN), toFarm},
        {"a card", [&] { play.run("tap object field 2"); },
         [&] { play.run("tap FieldStateInfoPopupUI/touchedLayerForBackground"); }},
        {"a question", [&] { play.use<MessageBox>().tell("LACK_ITEM"); },
         [&] { play.use<MessageBox>().hide(); }},
        {"a visit", [&] { play.run("visit koharu", "wait 4"); },
         [&] { play.run("menu home", "until MainUI/default", "wait 4"); }},
        {"a map that is dragged",
         [&] {
             play.engine.touches().down({240, 160});
             play.engine.touches().move({280, 160});
         },
         [&] { play.engine.touches().up({300, 160}); }},
        {"a screen that opens with its answer", [&] { play.run("network late 3"), askServer(); },
         [&] { play.run("network late 0", "wait 3"); }},
        {"an answer that is lost", [&] { play.run("network off"), askServer(); },
         [&] { play.run("network on", "tap MessageBoxUI/FW_MessageBox_confirm", "wait 5"); }},
        {"a seed, while they look for a field",
         [&] { play.run("link ui://shop/crop", "wait 1", "tap MainUI/FW_shopListBase#2", "wait 20"); },
         [&] {
             play.run("tap object field 0", "wait 4");
             EXPECT_EQ(letter.opened, "asked") << "and for the next";
             play.wait(5);
         }},
    };
    for (const auto& busy : CASES) {
        SCOPED_TRACE(busy.name);
        // One letter serves all cases, so its history starts anew each time. The closing at the
        // end of a round leaves nothing open or waiting for the next.
        letter.opened.clear();
        busy.begin();
        // announce waits until the farm is bare, while show opens even when it is busy. The
        // history grows from "" to "asked", then "askedfirst" after the busy time and
        // "askedfirstlate" after the next close. "first" was announced later but has the smaller
        // number.
        letter.announce("late", 1);
        letter.announce("first", 0);
        play.wait(0.5);
        EXPECT_EQ(letter.opened, "");
        letter.show("asked", 200);
        EXPECT_EQ(letter.opened, "asked");
        letter.close();
        play.wait(0.5);
        EXPECT_EQ(letter.opened, "asked");
        busy.end();
        play.wait(0.5);
        EXPECT_EQ(letter.opened, "askedfirst");
        letter.close();
        play.wait(0.1);
        EXPECT_EQ(letter.opened, "askedfirstlate");
        letter.close();
    }
}

TEST(Popups, NothingOfOneOpeningReachesTheNext) {
    Play play;
    auto& letter = play.use<Letter>();
    for (const char* name : {"a", "empty", "b", "c"}) letter.show(name);
    // Both the timer and the guarded callback belong to the opening of "a". When they come due,
    // "b" is open, and they must not close it.
    letter.after(1, [&] { letter.close(); });
    const auto lateAnswer = letter.whileOpen([&] { letter.close(); });
    // Closing "a" opens "empty", which closes itself during onOpen, and so "b" is open when this
    // call returns.
    letter.close();
    lateAnswer();
    play.wait(2);
    EXPECT_EQ(letter.opened, "ab");
    EXPECT_TRUE(letter.isOpen());
}

TEST(HudScreens, FollowTheirModes) {
    Play play;
    auto& diary = play.use<Diary>();
    auto& mode = play.use<InputModeProxy>();
    using enum InputModeProxy::Mode;
    // The same mode twice changes nothing. From HIDE_UI to FRIEND_LIST the screen stays open and
    // just changes its tab, since both modes are its own. LEVEL_UP isn't, so the screen closes,
    // and the second FRIEND_LIST opens it anew. That gives two pairs of brackets.
    for (const auto next : {HIDE_UI, HIDE_UI, FRIEND_LIST, LEVEL_UP, FRIEND_LIST}) mode.update(next);
    diary.close();
    EXPECT_EQ(diary.story, "(hideMode default )(default )");
    EXPECT_TRUE(mode.is({DEFAULT}));
    EXPECT_TRUE(play.driver.sees("MainUI/default"));
}

TEST(Windows, ASecondHandlerIsNotGivenALayoutThatTheFirstHasClosed) {
    Play play;
    const auto& guest = play.use<Guest>();
    // The options window asks nothing when it closes, as its welcome text is the saved one.
    play.outside.runAsyncCmd({"updateStatement.php", {{"userId", PLAYER}, {"state", "hello"}}});
    play.wait(1);
    play.use<InputModeProxy>().update(InputModeProxy::OPTION_WINDOW);
    play.wait(2);
    // The first tap shows that the guest is called at all. On the second, the window's own handler
    // closes the layout, and the guest behind it must be left out, so the count stays at 1.
    play.driver.tap("OptionWindowUI/btn_bgm_on");
    play.driver.tap("OptionWindowUI/btn_exit");
    EXPECT_EQ(guest.taps, 1);
}

TEST(Busy, EndsWithItsCommandHoweverThatEnds) {
    // A good answer, a refusal by the server and a failed request end the command in different
    // ways, and the indicator has to go in all of them.
    const Lanholm::HttpAnswer ANSWERS[] = {
        {R"({"state":"ok"})", 200}, {R"({"state":"error","error":"no"})", 200}, {.status = 404}};
    Play play;
    const auto indicator = play.use<GameSceneMediator>().busyIndicatorLayer->children().front();
    for (const auto& answer : ANSWERS) {
        play.app.network().answerBy(play.app.installation().getApiBaseURL(),
                                    [&](const auto&) { return answer; });
        play.outside.runAsyncCmd({"updateExternalId.php", {}}, {.busy = true});
        EXPECT_TRUE(indicator->visible());
        play.wait(1);
        EXPECT_FALSE(indicator->visible()) << answer.status << answer.body;
    }
}

// Some players tap a second time half a second after the first.
TEST(Windows, WhatATapHasOpenedIsNotDecidedByASlowSecondOne) {
    // The plan gives the cases what they need: ann can be visited, and the guestbook has an entry
    // to delete.
    Play play(R"({"base": "tests/plans/veteran.json", "letters": [], "requests": [],
        "others": [{"link": "accept", "user": {"name": "Ann", "externalId": "ann"}}],
        "guestbook": [{"writer": 501, "message": "Hi"}]})");
    const struct {
        std::vector<const char*> way;
        const char *tapTwice, *stays;
    } cases[] = {
        {{"menu battle", "wait 1"}, "293 198", "CharmBattlePopupUI/selectPetPopup"},
        {{"menu guest", "wait 1", "tap GuestbookSlots/friendSlot_delete_btn", "wait 1"},
         "174 105",
         "MessageBoxUI/type16"},
        {{"menu trade", "wait 1", "tap TradeCenterSlots/petTrade_btn", "wait 1"},
         "220 108",
         "MessageBoxUI/type2"},
        {{"menu make", "wait 1", "tap MainUI/combination_craft_btn", "wait 1",
          "tap InventorySlotUI/invenSlotBtn", "wait 1"},
         "207 76",
         "MessageBoxUI/type8"},
        {{"visit ann", "wait 6", "menu present", "wait 1"}, "283 150", "PresentPopupUI/presentSendMsg"},
    };
    for (const auto& [way, place, stays] : cases) {
        play.run("farm");
        for (const char* step : way) play.run(step);
        // A drag from a point to itself is a tap at a place rather than on a named button. The
        // second one hits whatever lies there half a second later, which is what has just opened,
        // and must not answer or close it.
        const std::string tap = std::string("drag ") + place + " to " + place;
        play.run(tap.c_str(), "wait 0.5", tap.c_str(), "wait 1");
        EXPECT_TRUE(play.driver.sees(stays)) << stays;
        // What the case left open goes with the old run, so the next one starts on a bare farm.
        play.app.restartGame("main");
        play.run("wait 1");
    }
}
