/*
 * Films a square of the farm as a GIF and follows the film into the tweet popup. Filmer starts the
 * recorder from the menu as a player would, and the tests then look at the written file, at
 * whether the recorder is still on and at which window comes next. A countdown runs before the
 * first frame, so the waits decide whether a stop falls before the filming or into it. One test
 * drives the recorder node directly, without its popup.
 */
#include "Tweeter.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/gif/GifRecorderPopupMediator.h"
#include "game/features/post/RequestWindowMediator.h"
#include "lanholm/gif/GIFRecorderNode.h"

#include <SDL_image.h>

#include <numeric>

using namespace game;
using Lanholm::GIFRecorderNode;

namespace {

// Read by another library than the one that wrote it.
using Gif = std::unique_ptr<IMG_Animation, decltype(&IMG_FreeAnimation)>;
// Gives null when the file is missing or can't be read as an animation, and the last use below
// relies on that.
Gif readGif(const std::filesystem::path& file) {
    return {IMG_LoadAnimation(file.c_str()), IMG_FreeAnimation};
}

// Adds up the differences of the three channels, because a GIF frame has a palette of at most 256
// colours and may not hit a colour exactly. Off by 8, 8 and 7 makes 23 and passes; 8, 8 and 8
// makes 24 and fails. The pitch counts bytes, so the row is found before the cast to 32-bit
// pixels.
bool isAbout(const SDL_Surface& frame, int x, int y, engine::Color expected) {
    const auto* row =
        reinterpret_cast<const Uint32*>(static_cast<const char*>(frame.pixels) + y * frame.pitch);
    Uint8 r = 0, g = 0, b = 0;
    SDL_GetRGB(row[x], frame.format, &r, &g, &b);
    return std::abs(r - expected.r) + std::abs(g - expected.g) + std::abs(b - expected.b) < 24;
}

struct Filmer : Tweeter {
    using Tweeter::Tweeter;
    void start() { run("menu record", "wait 1", "tap GifRecordPopupUI/start_btn"); }
    bool isOn() { return use<GifRecorderPopupMediator>().isOn(); }
    // Set once the base class has been built, since it asks the running engine for the path.
    const std::filesystem::path file = *engine.files().writablePath(GifRecorderPopupMediator::FILE_NAME);
};

}

TEST(Recorder, FilmsTheMarkedSquareForTenSecondsAndOffersToTweetIt) {
    Filmer play;
    play.link();
    // The two colours differ by 10 + 140 + 130 = 280, far beyond what isAbout() forgives, so one
    // can't pass for the other.
    constexpr engine::Color GREEN{40, 200, 90}, BLUE{30, 60, 220};
    const auto square = play.use<GameSceneMediator>().menuLayer->add(
        engine::make<engine::ColorLayer>(GREEN, engine::Size{200, 200}), 1000);
    square->setPosition({140, 60});
    play.start();
    // Eight seconds fall after the first frame and before the last, so the film has to begin green
    // and end blue.
    play.wait(8);
    square->setColor(BLUE);
    play.run("until WriteTweetPopupUI", "wait 2", "tap WriteTweetPopupUI/upload_btn");
    play.expectMessage("TWITTER_TWEET_SUCCESS");
    EXPECT_FALSE(play.isOn());

    const Gif gif = readGif(play.file);
    ASSERT_TRUE(gif);
    // The loop below reads 400 by 400 pixels from each frame, so another size has to end the test
    // here.
    ASSERT_EQ(std::pair(gif->w, gif->h), std::pair(400, 400));
    EXPECT_NEAR(std::accumulate(gif->delays, gif->delays + gif->count, 0), 10'000, 100);
    // The square fills the film to its edges, and the recorder's own marks aren't in it.
    int wrongPixels = 0;
    // Walks both frames with one index: 401 is column 1 of row 1. Counting gives one failure with
    // a number instead of thousands.
    for (int i = 0; i < 400 * 400; ++i) {
        wrongPixels += !isAbout(*gif->frames[0], i % 400, i / 400, GREEN);
        wrongPixels += !isAbout(*gif->frames[gif->count - 1], i % 400, i / 400, BLUE);
    }
    EXPECT_EQ(wrongPixels, 0);
}

TEST(Recorder, EndsWithoutATweetForAGuestInTheCountdownAndWhenItCannotWrite) {
    Filmer play;
    play.start();
    play.expectMessage("TWITTER_DEACTIVATED_USER");
    EXPECT_FALSE(play.isOn());

    play.run("farm");
    play.link();
    play.start();
    // Two seconds are still within the countdown, so there is no film: no message, no tweet and no
    // file.
    play.run("wait 2", "tap GifRecordPopupUI/stop_btn", "wait 3");
    EXPECT_FALSE(play.isOn());
    EXPECT_FALSE(play.use<MessageBox>().isVisible());
    EXPECT_FALSE(exists(play.file));

    // The older film must not be tweeted in place of the one that fails. The folder takes the name
    // with ".part", and having something in it keeps it from being removed as an empty one.
    play.engine.files().write(GifRecorderPopupMediator::FILE_NAME, "an earlier recording");
    create_directories(std::filesystem::path(play.file.string() + ".part/in the way"));
    play.start();
    play.run("wait 4", "tap GifRecordPopupUI/stop_btn");
    play.expectMessage("TWITTER_TWEET_FAILED");
    EXPECT_FALSE(play.isOn());
}

TEST(Recorder, AMessageThatCameMeanwhileCanBeConfirmed) {
    Filmer play(R"({"level": 10, "fields": [{"state": "growing", "cropTypeId": 102}]})");
    play.link();
    play.start();
    // The message box comes up while the film is running, and the 13 seconds carry the film past
    // its end with the box still open. Confirming it must bring the tweet popup.
    play.run("wait 5", "server status 507", "clock 3600", "wait 13", "server status 200",
             "tap MessageBoxUI/FW_MessageBox_confirm", "until WriteTweetPopupUI");
}

TEST(Recorder, ItsTweetOutlivesAPopupOfTheQueue) {
    Filmer play;
    play.link();
    play.start();
    play.run("wait 5", "tap GifRecordPopupUI/stop_btn", "until WriteTweetPopupUI", "wait 1",
             "tap WriteTweetPopupUI/modify_btn", "type まき", "wait 1");
    const std::string text = play.textOf("text");
    // Another window opens and closes over the tweet popup. The typed text has to come through
    // unchanged, and the upload must still work.
    play.use<RequestWindowMediator>().onTouchPostBtn();
    play.wait(1);
    play.use<RequestWindowMediator>().close();
    play.wait(2);
    EXPECT_EQ(play.textOf("text"), text);
    play.run("tap WriteTweetPopupUI/upload_btn");
    play.expectMessage("TWITTER_TWEET_SUCCESS");
}

TEST(Recorder, FinishesOnceAlsoWhenStoppedBeforeItsFirstFrame) {
    Filmer play;
    // The round without a start has to be first, because the file left by the other one would make
    // its last check fail.
    for (const bool starts : {false, true}) {
        const auto camera = GIFRecorderNode::create(140, 60, 400, 400);
        int finishes = 0;
        camera->registerScriptHandler([&](std::string_view event) { finishes += event == "finish"; });
        if (starts) camera->start(play.file, 15);
        camera->stop();
        // The second stop must not send another "finish".
        camera->stop();
        play.wait(1);
        EXPECT_EQ(finishes, 1);
        EXPECT_EQ(readGif(play.file) != nullptr, starts);
    }
}

TEST(Recorder, TheFarmTakesNoTapsWhileItIsOn) {
    Filmer play(R"({"level": 10, "pets": [{"adult": true, "passFeedComplete": 99, "wishItem": 101}],
                    "decos": [{"decoTypeId": 1, "x": 0, "y": 0}, {"decoTypeId": 41, "x": 3, "y": 5}],
                    "fields": [{"x": 5, "y": 3, "state": "beared", "cropTypeId": 102}]})");
    play.link();
    play.start();
    const std::function<void()> TOUCHES[] = {
        [&] { play.run("tap object pet first"); },
        [&] { play.run("tap object field first"); },
        [&] { play.press(play.at(5, 3), 1.5); },
        [&] { play.press(play.at(3, 5), 1.5); },
    };
    // The same four touches are tried in both rounds. The second round shows that they do select
    // something, so the first one can't pass just because they missed.
    for (const bool isOn : {true, false}) {
        for (const auto& touch : TOUCHES) {
            touch();
            EXPECT_EQ(play.use<SelectedObjectProxy>().existSelectedObject(), !isOn) << &touch - TOUCHES;
            // Clears the selection, which would otherwise make the next touch seem to work.
            if (!isOn) play.run("wait 1", "farm");
        }
        if (!isOn) break;
        play.run("tap GifRecordPopupUI/stop_btn", "until WriteTweetPopupUI", "farm");
    }
}
