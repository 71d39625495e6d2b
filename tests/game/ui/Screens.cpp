/*
 * Takes the game through what its players meet around the screens themselves: message boxes, saved
 * files, languages, errors, music and the covers for loading and waiting. Each test has a Play
 * with an engine and an app; some build a second Game on the same app to see what it makes of
 * files or errors left before it. Time passes only through wait, run or single frames, so that
 * what happens between two steps is fixed. Log sinks are taken out again before the text they
 * wrote is compared.
 */
#include "Play.h"
#include "common/Log.h"
#include "engine/Audio.h"
#include "engine/Files.h"
#include "game/Start.h"
#include "game/lib/Config.h"
#include "game/lib/ErrorHook.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/loading/LoadingScreenMediator.h"
#include "game/loading/LoginRecord.h"
#include "game/loading/TevorinAgreement.h"
#include "game/model/screen/LowSpecOptionProxy.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/BgmMediator.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"
#include "lanholm/farm/FarmFacade.h"

using namespace game;

TEST(MessageBox, EveryKindAsksAndGetsItsAnswer) {
    Play play;
    auto& box = play.use<MessageBox>();
    constexpr auto YES = MessageBox::Choice::YES, NO = MessageBox::Choice::NO,
                   CANCEL = MessageBox::Choice::CANCEL;
    using enum MessageBox::Kind;
    constexpr struct {
        MessageBox::Kind kind;
        const char* button;
        MessageBox::Choice answer;
    } CASES[] = {
        {NOTICE, "FW_MessageBox_confirm", YES},
        {LONG_NOTICE, "FW_MessageBox_confirm", YES},
        {PRODUCT, "FW_MessageBox_confirm", YES},
        {PRODUCT, "flButton1", CANCEL},
        {QUESTION, "FW_MessageBox_ok", YES},
        {QUESTION, "FW_MessageBox_no", NO},
        {CLOSABLE_QUESTION, "FW_MessageBox_ok", YES},
        {CLOSABLE_QUESTION, "FW_MessageBox_no", NO},
        {CLOSABLE_QUESTION, "FW_MessageBox_close", CANCEL},
        {SPEND_CANDY, "FW_MessageBox_ok", YES},
        {SPEND_CANDY, "FW_MessageBox_no", NO},
        {CONFIRMATION, "FW_MessageBox_confirm", YES},
        {CONFIRMATION, "flButton1", CANCEL},
        {QUEST_WARNING, "FW_MessageBox_confirm", YES},
        {QUEST_WARNING, "flButton1", CANCEL},
        {ACCOUNT_DELETION, "FW_MessageBox_Gototitle", YES},
        {ACCOUNT_DELETION, "FW_MessageBox_KakaoOut", CANCEL},
        {ACCOUNT_DELETION, "FW_MessageBox_close", CANCEL},
        {SOCIAL_FRIEND, "FW_MessageBox_ok", YES},
        {SOCIAL_FRIEND, "FW_MessageBox_no", NO},
        {WISHED_CROP, "FW_MessageBox_confirm", YES},
        {REMOVE_FRIEND, "FW_MessageBox_ok", YES},
        {REMOVE_FRIEND, "FW_MessageBox_no", NO},
        {STICKER_WARNING, "FW_MessageBox_confirm", YES},
        {STICKER_WARNING, "flButton1", CANCEL},
        {CHARM_BATTLE, "FW_MessageBox_ok", YES},
        {CHARM_BATTLE, "FW_MessageBox_no", NO},
        {AD_PRESENT, "FW_MessageBox_confirm", YES},
    };
    for (const auto& [kind, button, expected] : CASES) {
        // The answers are collected rather than overwritten, so a button that answers twice fails
        // too.
        std::vector<MessageBox::Choice> answers;
        box.show({.text = "?", .kind = kind, .onAnswer = [&](auto answer) { answers.push_back(answer); }});
        play.wait(1);
        play.driver.tap("MessageBoxUI/" + std::string(button));
        EXPECT_EQ(answers, std::vector{expected}) << int(kind) << " " << button;
        EXPECT_FALSE(box.isVisible()) << int(kind);
    }
}

TEST(MessageBox, TheNextOneStaysUp) {
    Play play;
    auto& box = play.use<MessageBox>();
    // The second box is shown from within the answer to the first. Closing the first must happen
    // in such an order that it doesn't take down the box that has just been opened.
    box.ask("もういちど？", [&] {
        box.show({.text = "ほんとうに？", .kind = MessageBox::Kind::SPEND_CANDY, .autoClose = false});
    });
    play.wait(1);
    play.driver.tap("MessageBoxUI/FW_MessageBox_ok");
    EXPECT_TRUE(box.isVisible());
    EXPECT_TRUE(box.isChecked());
    play.wait(1);
    play.driver.tap("MessageBoxUI/FW_checkbox");
    EXPECT_FALSE(box.isChecked());
    play.driver.tap("MessageBoxUI/FW_MessageBox_no");
    EXPECT_TRUE(box.isVisible()) << "its asker hides it";
}

// A step is "ask X", "show X", "error X", "hide" or "yes". The outcome lists each box that got a "yes",
// with a "!" when its callback ran.
TEST(MessageBox, WhatComesWhileOneIsOpen) {
    // A plain message gives way to the next one, but behind a question messages wait and come one
    // by one, even after the question is answered. A new question takes the place of the old one.
    // An error goes before questions and messages, isn't taken away by hide and is shown once if
    // it comes twice. In the last case the errors A and D are answered first, then the question B
    // and then the message C.
    const struct {
        std::vector<std::string> steps;
        const char* outcome;
    } CASES[] = {
        {{"show A", "show B"}, "B"},
        {{"ask A", "ask B"}, "B!"},
        {{"ask A", "show B", "show C"}, "A!BC"},
        {{"ask A", "show B", "yes", "show C"}, "A!BC"},
        {{"ask A", "show B", "hide", "ask C"}, "C!"},
        {{"ask A", "error B"}, "B!"},
        {{"error A", "hide"}, "A!"},
        {{"error A", "error A"}, "A!"},
        {{"error A", "ask B", "show C", "error D", "hide"}, "A!D!B!C"},
    };
    Play play;
    auto& box = play.use<MessageBox>();
    for (const auto& [steps, expected] : CASES) {
        std::string outcome;
        const auto called = [&] { outcome += '!'; };
        // The text is read before the answer, as the answer may already bring up the next box.
        // After the steps, the loop below says yes until no box is left, so those that waited are
        // listed too.
        const auto yes = [&] {
            outcome += box.layout().getComponent("FW_MessageBox_txt")->text();
            box.answer(MessageBox::Choice::YES);
        };
        for (const std::string& step : steps) {
            // The last letter is the name of the box. For "hide" and "yes" it is a letter of the
            // word itself and goes unused.
            const std::string text(1, step.back());
            if (step.starts_with("ask")) box.ask(text, called);
            if (step.starts_with("show")) box.showMessage(text);
            if (step.starts_with("error")) box.showError(text, called);
            if (step == "hide") box.hide();
            if (step == "yes") yes();
        }
        while (box.isVisible()) yes();
        EXPECT_EQ(outcome, expected) << testing::PrintToString(steps);
    }
}

TEST(LocalFiles, KeepTheMembersThatTheGameDoesNotKnow) {
    Play play;
    // The file is written before the second Game exists, since that one has to load it. Saving a
    // single changed option writes all of them, with the unknown member kept. Its list comes back
    // as an object with the keys "1" and "2", because tables here count from 1.
    play.engine.files().write("LowSpecOption.dat", R"({"sheepAIOff": true, "zoo": ["a\n", {}]})");
    Game again(play.app);
    again.use<LowSpecOptionProxy>().toggleOption(&LowSpecOptions::sheepEffectOff);
    EXPECT_EQ(play.engine.files().read("LowSpecOption.dat"), R"({
 "outerTileVisibleOff" : false,
 "sheepAIOff" : true,
 "sheepEffectOff" : true,
 "sheepStickerEffectOff" : false,
 "sheepWishBalloonOff" : false,
 "zoo" : {
  "1" : "a\n",
  "2" : {

  }
 }
})");
}

TEST(Texts, FollowTheLanguageAtOnceAndFallBackToKorean) {
    Play play;
    const auto& texts = play.use<LocalizeManager>();
    // 90005 seconds are 25 hours and 5 seconds: hours aren't turned into days, and the zero
    // minutes are left out.
    EXPECT_EQ(texts.getTimeString(90005), "25時間5秒");
    // The reference taken above stays in use, so the language is looked up at each call. Nothing
    // is found for "en", and the Korean text comes instead.
    play.use<Config>().currentLanguage = "en";
    EXPECT_EQ(texts.getTimeString(60), "1분");
    EXPECT_EQ(texts.getErrorString("not found pet"), "오류!\n펫을 찾을 수 없습니다.");
}

TEST(Errors, AreToldOnceThereIsABoxAndLeadBackIntoTheGame) {
    Play play;
    std::string entry;
    // The comma stores the name of the next run and then returns no run, so the test sees where
    // the player would be led without going there.
    play.app.makeRun = [&](const std::string& next) { return entry = next, nullptr; };
    std::string log;
    common::setLogSink([&](std::string_view line) {
        if (!line.starts_with("Network Request")) log += line;
    });
    Game early(play.app);
    // Just the two modules that catch errors are started. There is no message box yet, so the
    // error has to be kept until startFeatures brings one.
    early.start<ErrorHook>();
    early.start<GlobalEventHandler>();
    for (int i = 0; i < 3; ++i)
        play.engine.guarded([] { throw std::runtime_error("too early, loginKey=geheim"); });
    startFeatures(early);
    play.wait(1);
    common::setLogSink({});
    // The same error thrown three times is logged once and reported to the server once, and the
    // key in it is masked in both.
    EXPECT_EQ(log, "error: too early, loginKey=***"
                   "server: a game of player nil reports: error: too early, loginKey=***");
    ASSERT_TRUE(early.use<MessageBox>().isVisible());
    early.use<MessageBox>().answer(MessageBox::Choice::YES);
    play.engine.frame(0.01);
    EXPECT_EQ(entry, "updater");
}

TEST(Errors, DamagedFilesAreMovedAsideAndCountAsNone) {
    Play play;
    const engine::Files& files = play.engine.files();
    // Three kinds of damage: a text that breaks off, valid JSON that is a list instead of an
    // object, and a file without its first character. The settings fall back to their defaults, so
    // the music is on although the broken text said false.
    files.write("userPreference.dat", R"({"bgmEnable": false, "loginKey": "geheim)");
    files.write("checkAgreement.dat", "[1]");
    files.write("login.dat", files.read("login.dat")->substr(1));
    std::string log;
    common::setLogSink([&](std::string_view line) { log += line; });
    Game again(play.app);
    EXPECT_TRUE(again.use<OptionProxy>()->bgmEnable);
    EXPECT_FALSE(again.use<TevorinAgreement>().isAccepted());
    EXPECT_FALSE(again.use<LoginRecord>().loadLoginData());
    common::setLogSink({});
    for (const std::string name : {"userPreference.dat", "checkAgreement.dat", "login.dat"}) {
        EXPECT_FALSE(files.exists(name)) << name;
        EXPECT_TRUE(files.exists(name + ".damaged")) << name;
        EXPECT_NE(log.find(name), log.npos) << name;
    }
    // The log names the file but must not quote it, as it can hold a login key.
    EXPECT_EQ(log.find("geheim"), log.npos);
}

TEST(Music, OfASheepAtThePianoEndsWithTheRun) {
    Play play(R"({"level": 20, "fields": [], "decos": [{"decoTypeId": 84}], "pets": [{"adult": true}]})");
    play.run("tap object deco first", "wait 6");
    EXPECT_EQ(play.engine.audio().musicName(), "sound/ride/userpiano_normal.mp3");
    // The sheep's music belongs to the run: if it outlived it, the new farm would not get its own
    // theme.
    play.app.restartGame("main");
    play.run("wait 1", "farm");
    EXPECT_EQ(play.engine.audio().musicName(), "sound/bgm/theme_day2.mp3");
}

TEST(Music, FollowsTheDayAndWhoeverLaysOtherMusicOnTop) {
    Play play;
    const auto heard = [&] { return std::string(play.engine.audio().musicName()); };
    const std::string firstTheme = heard();
    // Music lies in a stack, and each push gives a handle that takes its entry out when it is
    // reset. An entry may go while others lie on it; what is heard changes only if it was the top
    // one.
    auto silence = play.use<BgmMediator>().push(BgmMediator::SILENCE);
    EXPECT_EQ(heard(), "");
    auto battle = play.use<BgmMediator>().push("sound/bgm/doomchit.mp3");
    silence.reset(); // from below: what lies on top plays on
    EXPECT_EQ(heard(), "sound/bgm/doomchit.mp3");
    play.wait(200); // it starts over when it has ended
    EXPECT_EQ(heard(), "sound/bgm/doomchit.mp3");
    EXPECT_TRUE(play.engine.audio().isMusicPlaying());
    battle.reset();
    EXPECT_EQ(heard(), firstTheme);
    // Night doesn't cut off a theme that is playing. The choice is made when the next one starts,
    // so the test stops the music and gives the game a little over a second to notice.
    play.app.farm().setBackgroundType(Lanholm::BACK_GROUND_NIGHT);
    play.engine.audio().stopMusic(); // as if it had ended
    play.wait(1.1);
    EXPECT_EQ(heard(), "sound/bgm/theme_night2.mp3");
    play.use<OptionProxy>().toggleOption(&Options::bgmEnable);
    EXPECT_EQ(heard(), "");
    // Switched on again, the music begins with the theme heard at first and not with the night one
    // that was playing before the switch.
    play.use<OptionProxy>().toggleOption(&Options::bgmEnable);
    EXPECT_EQ(heard(), firstTheme);
}

TEST(LoadingScreen, CoversAFarmThatSetsOutWhileTheLastOneIsRevealed) {
    Play play;
    auto& screen = play.use<LoadingScreenMediator>();
    screen.open();
    screen.close();
    // After 0.2 seconds the screen is still fading away. The end of that first close must not hide
    // the screen that has been opened again in the meantime, which is why it is looked for 3
    // seconds later.
    play.wait(0.2);
    screen.open();
    play.wait(3);
    EXPECT_TRUE(play.driver.sees("LoadingScreenUI"));
    screen.close();
    play.wait(3);
    EXPECT_FALSE(play.driver.sees("LoadingScreenUI"));
}

TEST(Busy, TakesAllTouchesUntilTheLastHasItsAnswer) {
    Play play;
    play.use<MessageBox>().showMessage("?");
    play.wait(1);
    // Each show gives a handle, and touches are taken as long as one of them is held. With the
    // first reset the tap still fails; with the second it reaches the button.
    auto one = play.use<BusyIndicatorMediator>().show(), two = play.use<BusyIndicatorMediator>().show();
    one.reset();
    EXPECT_THROW(play.driver.tap("MessageBoxUI/FW_MessageBox_confirm"), engine::Driver::Failure);
    two.reset();
    play.driver.tap("MessageBoxUI/FW_MessageBox_confirm");
    EXPECT_FALSE(play.use<MessageBox>().isVisible());
}
