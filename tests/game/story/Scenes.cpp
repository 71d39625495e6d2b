/*
 * Plays story scenes in a running game and checks what they show, how they end and what state they
 * leave behind. Scripts come from the shipped assets or are written by a test into the update
 * folder, and reach the screen through EventSceneMediator, or through DownloadEventScene when a
 * scene may have to be fetched first. Scenes queue up and report their end by callback, so tests
 * follow the order of those calls. Music, camera and input mode are shared with the farm, which is
 * why they are compared before and after.
 */
#include "Play.h"
#include "engine/Audio.h"
#include "engine/EditBox.h"
#include "engine/Files.h"
#include "engine/Pictures.h"
#include "game/features/story/DownloadEventScene.h"
#include "game/features/story/SceneStage.h"
#include "game/lib/NativeNotices.h"
#include "game/loading/LoadingScreenMediator.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/FarmDownloader.h"

using namespace game;

namespace {

struct Scenes : ::testing::Test {
    // Writes a scene, as if a downloaded pack had brought it.
    std::string write(const std::string& name, const std::string& script) {
        // The name serves as both folder and file: "slow" gives eventScene/slow/slow, stored as
        // update/eventScene/slow/slow.scene. Callers get the path without update/ and the ending,
        // the form in which scenes are launched.
        const std::string path = "eventScene/" + name + "/" + name;
        play.engine.files().write("update/" + path + ".scene", script);
        return path;
    }
    // Searches the dump of the whole screen. Tests put quotation marks into the text to match a
    // complete label, since a bare あ would also be found in あ！い.
    bool shows(const std::string& text) { return play.driver.dump().find(text) != std::string::npos; }

    // Must stay the first member: the two references below are initialized from it, and members
    // are initialized in the order of their declaration.
    Play play;
    EventSceneMediator& player = play.use<EventSceneMediator>();
    DownloadEventScene& launcher = play.use<DownloadEventScene>();
};

}

TEST(Tutorial, ANewPlayerNamesTheirLambEvenIfTheNetworkFailsMeanwhile) {
    Launch launch;
    launch.run("until LogoSplashUI/tevorinAgreement", "tap LogoSplashUI/Ag_Dummy_Btn1",
               "tap LogoSplashUI/Ag_gameStart_btn", "until EffectPopup/BackLayerButton");
    EXPECT_FALSE(launch.driver.sees("EffectPopup/eventSkipButton"));
    // The condition does work of its own: each check also asks to skip, which hurries the prologue
    // on to the question for a name. The mediator is called directly because the skip button isn't
    // on the screen.
    launch.until([&] {
        launch.use<EventSceneMediator>().onSkipScriptButtonTouch();
        return launch.driver.sees("NameInputUI/qwinst8");
    });
    const auto field = engine::EditBox::focused();
    ASSERT_TRUE(field);
    // An empty name is answered with a message box, and the field stays in use for the next try.
    field->setText("");
    launch.run("tap NameInputUI/qwinst8", "wait 0.5", "tap MessageBoxUI/FW_MessageBox_confirm");
    // The name mixes Japanese letters with & and %, which have a meaning in encoded requests. It
    // must come back from the pet list as typed.
    field->setText("もこ&100%");
    launch.run("network off", "tap NameInputUI/qwinst8", "until MessageBoxUI", "network on", "wait 0.5",
               "tap MessageBoxUI/FW_MessageBox_confirm", "wait 4");
    // After the failed request the scene still holds the screen, so the name can be sent with a
    // second tap.
    EXPECT_TRUE(launch.use<InputModeProxy>().is({InputModeProxy::HIDE_UI}));
    launch.run("tap NameInputUI/qwinst8");
    launch.until([&] { return !launch.use<EventSceneMediator>().running(); });
    EXPECT_TRUE(launch.driver.sees("LoadingScreenUI/afterOpenning")) << "white follows white";
    launch.run("wait 6");
    EXPECT_FALSE(launch.use<EventSceneMediator>().running()) << "the prologue plays once";
    // Exactly one: the attempt that failed must not leave a lamb of its own.
    ASSERT_EQ(launch.use<OwnerPetListProxy>().getListN(), 1);
    EXPECT_EQ(launch.use<OwnerPetListProxy>().getList().front().name, "もこ&100%");
}

TEST(Tutorial, TheLoginGoesOnWhenThePrologueCannotBeRead) {
    Launch launch;
    // The file in the update folder takes the place of the shipped prologue. Its text holds no
    // command, so there is no scene to play and nobody asks for a name, yet the lamb must have
    // one.
    launch.engine.files().write("update/eventScene/tutorial/tutorial.scene", "no command");
    launch.run("farm");
    ASSERT_EQ(launch.use<OwnerPetListProxy>().getListN(), 1);
    EXPECT_NE(launch.use<OwnerPetListProxy>().getList().front().name, "");
}

// Somebody slides in as an overlay, and is shown as a speaker from their next line on.
TEST(SceneStage, WhoSlidesInStandsWhereSpeakersDoInEveryWindow) {
    // The left figure is scaled by -1.5 across, which mirrors the picture; the right one keeps its
    // direction.
    const struct {
        SceneStage::Side side;
        const char *place, *scale;
    } CASES[] = {{SceneStage::Side::RIGHT, "1,./npc/mom_smile.png,300,0,0", "1,1.5,1.5,0"},
                 {SceneStage::Side::LEFT, "1,./npc/mom_smile.png,180,0,0", "1,-1.5,1.5,0"}};
    // A 3:2 window, a wider one and a taller one, so that a position which depends on the window's
    // shape shows up as a difference.
    for (const auto& [width, height] : {std::pair{960, 640}, {1138, 640}, {960, 720}}) {
        engine::Engine engine{{.width = width, .height = height, .headless = true, .assets = "assets"}};
        const auto root = engine.root().add(engine::make<engine::Layer>());
        UiFlow::fullyFitToScreen(*root);
        const auto stage = root->add(engine::make<SceneStage>(""));
        for (const auto& [side, place, scale] : CASES) {
            // The picture has to be added first, since the scaling that follows refers to it by
            // the same leading number.
            stage->sceneBgLayer->addImage(SceneArguments(place));
            stage->sceneBgLayer->scale(SceneArguments(scale));
            stage->showCharacter(side, "./npc/mom_smile.png");
            const auto& speakers = side == SceneStage::Side::LEFT ? stage->sceneLeftCharacterLayer
                                                                  : stage->sceneRightCharacterLayer;
            // The stage is used for both sides in turn, so back() picks the picture added last.
            // Both origins are taken in world coordinates because the two pictures hang in
            // different layers.
            const engine::Point slid = stage->sceneBgLayer->children().back()->toWorld({});
            const engine::Point speaks = speakers->children().back()->toWorld({});
            EXPECT_NEAR(slid.x, speaks.x, 0.1) << width << " x " << height;
            EXPECT_NEAR(slid.y, speaks.y, 0.1) << width << " x " << height;
        }
    }
}

TEST_F(Scenes, EveryShippedSceneHasFourLanguagesAndPlaysToItsEnd) {
    for (const auto& folder : std::filesystem::directory_iterator("assets/eventScene")) {
        const std::string name = folder.path().filename(), path = "eventScene/" + name + "/" + name;
        if (!folder.is_directory()) continue;
        const auto script = EventSceneScript::load(path);
        ASSERT_TRUE(script) << name;
        for (const SceneCommand& command : script->commands) {
            for (const char* language : {"ja", "en", "zh"})
                EXPECT_EQ(command.localize_table.contains(language), command.word == "TEXT") << name;
            const std::string picture = SceneArguments(command.argument).path(command.word == "BG_IMAGEADD");
            EXPECT_TRUE(!picture.ends_with(".png") || engine::pictures().exists(picture)) << picture;
        }
        // The prologue waits for a name, which the two touches below can't give. Its script and
        // pictures have been checked by now.
        if (name == "tutorial") continue;
        player.show({path});
        // At most 200 rounds of 0.3 seconds, so a scene that hangs fails after a minute of game
        // time instead of blocking the run.
        for (int i = 0; i < 200 && player.running(); ++i) {
            player.onSkipScriptButtonTouch();
            player.onNextButtonTouch();
            play.wait(0.3);
        }
        ASSERT_FALSE(player.running()) << name;
    }
}

TEST_F(Scenes, ALineIsTypedAtItsPaceAndNeedsTwoTaps) {
    player.show({write("slow", "TEXT::<speed:0.5>あ！い\nTEXT::next\nEND::")});
    // At 0.5 seconds a step, 1.2 seconds hold two whole steps, one short of the three.
    play.wait(1.2); // the second character takes three steps, and shows only when it is whole
    EXPECT_TRUE(shows("\"あ\""));
    // The first tap only completes the line; the second one moves on.
    play.run("tap EffectPopup/BackLayerButton");
    EXPECT_TRUE(shows("\"あ！い\""));
    play.run("tap EffectPopup/BackLayerButton", "wait 0.5");
    EXPECT_TRUE(shows("\"next\""));
}

TEST_F(Scenes, EachEndsOnceWithItsOwnCallbackAndGivesMusicAndViewBack) {
    const auto& audio = play.engine.audio();
    // Keeps its own copy of the name, to compare with after the scenes have changed the music.
    const std::string farmMusic(audio.musicName());
    const float zoom = play.app.farm().getGameViewScaleFactor();
    const float left = play.app.farm().getGameViewPosition().x;
    std::string ended;
    const auto queue = [&](const std::string& path, char mark) {
        // One letter per scene, so the string shows the order of the endings and would show a
        // callback that ran twice.
        player.show({.scriptName = path, .callback = [&ended, mark] { ended += mark; }});
    };
    queue(write("fading",
                "FOCUS::1\nBGM::silence\nBGM::./sound/bgm/doomchit.mp3\nFADEOUTBGM::9\nDELAY::5\nEND::"),
          'a');
    queue(write("last", "CALL::system\nDELAY::2\nEND::"), 'b');
    play.wait(1);
    EXPECT_FALSE(play.driver.sees("EffectPopup/eventSkipButton")) << "a window's X may have been there";
    play.wait(1);
    EXPECT_NE(play.app.farm().getGameViewScaleFactor(), zoom) << "the camera has gone to a sheep";
    play.run("tap EffectPopup/eventSkipButton", "wait 2.5", "tap EffectPopup/eventSkipButton");
    EXPECT_EQ(ended, "a") << "a scene that is ending can't be skipped";
    play.wait(5);
    // None of these three waits for anything: a path out of the scene folder, a script without a
    // command, and one whose commands end at once. Their callbacks have run by the time the next
    // line is reached, without any wait.
    queue("eventScene/../../login", 'c');
    queue(write("broken", "no command"), 'd');
    queue(write("foreign", "UIFLOW_LOAD::OptionWindowUI\nUIFLOW_STOP::x\nEND::"), 'e');
    EXPECT_EQ(ended, "abcde");
    EXPECT_EQ(audio.musicName(), farmMusic);
    // The first scene was skipped during its fade, so the volume has to be put back.
    EXPECT_EQ(audio.musicVolume(), 1);
    EXPECT_FLOAT_EQ(play.app.farm().getGameViewScaleFactor(), zoom);
    EXPECT_FLOAT_EQ(play.app.farm().getGameViewPosition().x, left);
}

TEST_F(Scenes, TheFarmBehindThemIsNotHeard) {
    const auto& sounds = play.use<SoundMediator>();
    EXPECT_TRUE(sounds.hearsFarm());
    player.show({write("song", "BGM::./sound/bgm/doomchit.mp3\nDELAY::5\nEND::")});
    EXPECT_FALSE(sounds.hearsFarm());
    // The notice carries only a weak pointer, so this variable must keep the node alive until the
    // scene is over and the guitar is heard.
    const engine::NodePtr guitar = engine::make<engine::Node>();
    play.game.send(NativeNotices::DECO_GUITAR_PLAY, NativeNotices::Value(std::weak_ptr(guitar)));
    EXPECT_EQ(play.engine.audio().musicName(), "./sound/bgm/doomchit.mp3");
    play.run("wait 2", "tap EffectPopup/eventSkipButton");
    EXPECT_EQ(play.engine.audio().musicName(), "sound/ride/user_guitar.mp3") << "the sheep plays on";
    play.use<LoadingScreenMediator>().open();
    EXPECT_FALSE(sounds.hearsFarm()) << "hammers would strike while a farm loads";
}

TEST_F(Scenes, AMissingSceneIsDownloadedAndAFailedDownloadIsRetriedOrGivenUp) {
    std::vector<DownloadEventScene::QuestWindow> windows;
    const auto observation = play.game.notices().observe(
        DownloadEventScene::QUEST_WINDOW, [&](auto window, auto, int) { windows.push_back(window); });
    launcher.show({"eventScene/nowhere/nowhere", SceneLaunch::ASK_SCENE, 1000, true});
    play.run("until MessageBoxUI/FW_MessageBox_no", "wait 0.5", "tap MessageBoxUI/FW_MessageBox_no");
    // Giving up a scene that only asks about a quest closes the popup and opens no quest window.
    EXPECT_FALSE(play.use<PopupWindowManager>().isOpen());
    EXPECT_TRUE(windows.empty());

    // A replay whose second half can't be downloaded returns to the diary, too.
    launcher.show({write("half", "HIDE_UI::\nEND::"), SceneLaunch::ASK_SCENE, 1000, true, SceneMode::REPLAY});
    launcher.show({"eventScene/nowhere/nowhere", SceneLaunch::COMPLETE_SCENE, 1000, true, SceneMode::REPLAY},
                  200);
    play.run("until MessageBoxUI/FW_MessageBox_no", "wait 0.5", "tap MessageBoxUI/FW_MessageBox_no");
    EXPECT_TRUE(play.use<InputModeProxy>().is({InputModeProxy::SHEPHERD_DIARY_EVENTSCENE}));

    // Switched off before the launch, so the first download fails, and on again before OK asks for
    // another.
    play.run("network off");
    launcher.show({"eventScene/event_postcard/event_postcard", SceneLaunch::COMPLETE_SCENE, 1000});
    play.run("until MessageBoxUI/FW_MessageBox_ok", "network on", "wait 0.5",
             "tap MessageBoxUI/FW_MessageBox_ok", "until EffectPopup/nextButton");
    EXPECT_TRUE(engine::pictures().exists("./eventScene/event_postcard/postcard.png"));
    // The whole test has sent one notice, from the scene that was downloaded in the end; those
    // given up have sent none.
    EXPECT_EQ(windows, std::vector{DownloadEventScene::QuestWindow::COMPLETE_QUEST});
}

TEST_F(Scenes, AStalledDownloadCanBeCancelled) {
    launcher.show({"eventScene/event_postcard/event_postcard", SceneLaunch::ASK_SCENE, 1000, true});
    // Stops the transfer beneath the launcher, which goes on waiting as it would for a stalled
    // connection.
    play.app.downloader().cancelDownload(); // the launcher hears no more of it
    EXPECT_FALSE(play.driver.sees("MessageBoxUI/FW_MessageBox_Cancel")) << "nobody taps what they can't see";
    play.run("wait 6", "tap MessageBoxUI/FW_MessageBox_Cancel", "wait 1");
    EXPECT_FALSE(play.use<PopupWindowManager>().isOpen());
    EXPECT_FALSE(play.driver.sees("MessageBoxUI"));
}
