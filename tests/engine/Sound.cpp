/*
 * Plays tunes through three stages and checks each: text is parsed into a tune, a tune is rendered
 * to 16-bit samples, and Audio plays it. Audio gets its clock and its file reader from outside, so
 * the tests can move time by hand and serve tunes from a string. One test runs it without a
 * device; the others let SDL open one and pick the driver by environment variables, which have to
 * be set before an Audio is built. The limiter is tested apart, on tones made here.
 */
#include "common/Log.h"
#include "engine/Audio.h"
#include "engine/sound/Limiter.h"
#include "engine/sound/Render.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

const std::filesystem::path ASSETS = "assets";

// Gives nothing for a file that can't be opened, which is how Audio learns that a sound is
// missing. The path is relative, so the tests have to run where "assets" lies.
std::optional<std::string> readAsset(std::string_view name) {
    std::ifstream file(ASSETS / name);
    if (!file) return std::nullopt;
    return std::string(std::istreambuf_iterator<char>(file), {});
}

// What is played while it lives: the disk driver writes what a real one would play.
class Recording {
public:
    // The body runs after path_ has its value, so the name can be handed to SDL here. SDL reads
    // both variables when it opens the device, so a Recording must be declared before the Audio it
    // records.
    Recording() {
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", path_.c_str(), 1);
    }
    // Runs after the Audio is gone, as that is declared later or in an inner block. Otherwise the
    // device would still be writing to the file.
    ~Recording() {
        std::filesystem::remove(path_);
        SDL_QuitSubSystem(SDL_INIT_AUDIO); // other tests have their own driver
    }
    std::string bytes() const { // since the device was opened last
        std::ifstream file(path_, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }

private:
    // The process number keeps test runs that go on at the same time from writing into one file.
    const std::filesystem::path path_ =
        std::filesystem::temp_directory_path() / ("sound" + std::to_string(getpid()));
};

}

TEST(Sound, EveryTuneIsHeardAndEndsSoftly) {
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(ASSETS / "sound")) {
        if (entry.path().extension() != ".tune") continue;
        // Taken relative to ASSETS, because readAsset puts that folder in front again.
        std::string name = std::filesystem::relative(entry.path(), ASSETS);
        SCOPED_TRACE(name);
        ++count;
        Tune tune;
        ASSERT_NO_THROW(tune = parseTune(*readAsset(name), name));
        auto samples = render(tune, 22050);
        int loudest = 0;
        // Widened to int first, so that -32768 has a positive counterpart and both arguments of
        // max have one type.
        for (int16_t sample : samples) loudest = std::max(loudest, std::abs(int(sample)));
        EXPECT_GT(loudest, 1000);
        EXPECT_LT(loudest, 30000);
        // The jump that the ear would meet at the end: from the last sample to the start of the
        // next round if the tune loops, else to silence. With a loudest sample of 8000 a loop may
        // jump by 1999 at most, while a tune that ends must come within 39 of zero.
        int last = std::abs(samples.back() - (tune.loops ? samples[1] : 0));
        EXPECT_LT(last, tune.loops ? loudest / 4 : 40) << "it clicks";
        // Nothing here tells music from effects but the length: up to 10 s is an effect that fits,
        // above 20 s is taken for music, and what lies between would be an effect that loses its
        // end.
        if (name.find("se_musical") == name.npos) {
            EXPECT_TRUE(soundingSeconds(tune) < 10 || soundingSeconds(tune) > 20)
                << "effects are cut off after 10 s";
        }
    }
    // Without this the test would pass on an empty folder, as the loop would check nothing.
    EXPECT_GT(count, 100);
}

TEST(Sound, MistakesNameFileAndLine) {
    const std::string voice = "voice v flute\n";
    const std::pair<std::string, std::string> CASES[] = {
        {"tempo fast", "t.tune:1: \"fast\" should be a number from 10 to 1000"},
        {"beats 0.5", "t.tune:1: \"0.5\" should be a number from 1 to 12"},
        {"voice v flute left nan", "t.tune:1: \"nan\" should be a number from 0 to 100"},
        {"voice v trumpet", "t.tune:1: there is no instrument \"trumpet\""},
        {"voice v flute loud 3", "t.tune:1: a voice has no \"loud\""},
        {voice + "w | c4 |", "t.tune:2: there is no voice \"w\""},
        {voice + "v | c4 d |\nv | c4 h4 |", "t.tune:3: there is no note \"h4\""},
        {voice + "v | c99 |", "t.tune:2: nobody can hear \"c99\""},
        {voice + "v | c4 d e f g |", "t.tune:2: 5 notes do not share a bar of 4 beats"},
        {voice + "v | c4 [d e |", "t.tune:2: a \"[\" is never closed"},
        {voice + "v | c4 d] |", "t.tune:2: a \"]\" has no"},
        {voice + "v | 1 3 |", "t.tune:2: \"1\" counts from a chord"},
        {voice + "chords | C | H |\nv | 1 |", "t.tune:2: there is no chord \"H\""},
        {voice + "chords | C | C | C |\nv | 1 | 1 |", "t.tune:3: 2 bars do not fit into a part of 3"},
        {voice + "part a\nv | c |\nplay a b", "t.tune:4: there is no part \"b\""},
        {voice + "again 2 high", "t.tune:2: \"high\" should be a number from -12 to 12"},
        {voice + "voice w flute\nv | c4 |\nw |", "t.tune:4: \"w\" has no bars"},
        {voice + "v | c4 \"\" |", "t.tune:2: there is no note \"\""},
        {voice + "tempo 10\nbeats 12\nv | c | % | % | % | % | % | % | % | % |",
         "t.tune:4: the tune lasts longer"},
        {voice, "t.tune:1: there are no notes"},
    };
    for (const auto& [text, expected] : CASES) {
        try {
            parseTune(text, "t.tune");
            ADD_FAILURE() << "accepted: " << text;
        } catch (const TuneError& error) {
            // Only the beginning is compared, so a case may leave out the rest of a long message.
            // A message shorter than expected still fails.
            EXPECT_EQ(std::string(error.what()).substr(0, expected.size()), expected);
        }
    }
}

// The clock is a variable, so 1250 s pass at once. The theme is heard for 100 s, paused for 1000 s
// and heard for 50 s more: it must be longer than 100 s and no longer than 150 s, and the pause
// must not count.
TEST(Sound, MusicLastsAsLongAsItIsWrittenWhenNobodyListens) {
    double now = 100;
    std::vector<std::string> log;
    common::setLogSink([&](std::string_view line) { log.emplace_back(line); });
    Audio audio(true, [&] { return now; }, readAsset);
    audio.playMusic("./sound/bgm/theme_day2.mp3");
    now += 100;
    EXPECT_TRUE(audio.isMusicPlaying());
    audio.pauseAll();
    now += 1000;
    EXPECT_TRUE(audio.isMusicPlaying());
    audio.resumeAll();
    now += 50;
    EXPECT_FALSE(audio.isMusicPlaying());

    // A sound without a file still gets a number of its own, larger than the one before, so
    // callers need no special case. Two requests leave a single line in the log, which names the
    // .tune file although .mp3 was asked for.
    int first = audio.playEffect("sound/nothing.mp3"), second = audio.playEffect("sound/nothing.mp3");
    EXPECT_GT(first, 0);
    EXPECT_GT(second, first);
    // The sink holds a reference to the local log and must be gone before that is.
    common::setLogSink({});
    EXPECT_EQ(log, std::vector<std::string>{"no sound sound/nothing.tune"});
}

TEST(Sound, TheLimiterHoldsBackOnlyWhatIsTooLoud) {
    const auto tone = [](float level) { // of half a second, mixed at half its level
        std::vector<int16_t> samples;
        // Each value goes in twice, once for the left and once for the right. Level 2 is the
        // highest that fits: 2 / 2 * 32767 is just the largest 16-bit number.
        for (int i = 0; i < SOUND_RATE / 2; ++i)
            samples.insert(samples.end(), 2, int16_t(level / 2 * 32767 * std::sin(float(i) * 0.2F)));
        return samples;
    };
    const auto loudest = [](std::span<const int16_t> samples) {
        return float(*std::ranges::max_element(samples)) / 32767;
    };
    for (float level : {0.05F, 0.1F, 0.5F, 2.0F}) {
        SCOPED_TRACE(level);
        auto samples = tone(level);
        // A new limiter for each level, so none starts with what the last tone has taught it. It
        // works in place, and what it leaves is twice as loud as what it got unless that exceeds
        // the limit: 0.05 is stored with a peak of 0.025 and comes out at 0.05, while 0.5 and 2
        // both end near 0.16.
        Limiter().apply(samples);
        // Only the last quarter of the samples, an eighth of a second, when the limiter has had
        // time to settle.
        const float settled = loudest(std::span(samples).last(SOUND_RATE / 4));
        EXPECT_NEAR(settled, std::min(level, 0.16F), 0.01F);
        EXPECT_GE(std::ranges::min(samples), -32767) << "it wrapped round";
        EXPECT_GT(loudest(samples), settled * 0.99F);
    }
}

// Stopping while the volume is 0 has to be remembered: turning the volume up afterwards must not
// bring the song back.
TEST(Sound, MusicThatWasStoppedInSilenceStaysSilent) {
    const Recording recording;
    {
        Audio audio(
            false, [] { return 0.0; }, [&](std::string_view) { return "bar 9\nvoice v flute\nv | c5 |"; });
        const auto listen = [&](int milliseconds) {
            std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
        };
        audio.playMusic("sound/song.mp3");
        listen(300);
        audio.setMusicVolume(0);
        listen(1000);
        audio.stopMusic();
        audio.setMusicVolume(1);
        listen(500);
    }
    // Read after the inner block, whose end has closed the device, so nothing is still to be
    // written.
    const std::string bytes = recording.bytes();
    // Also keeps the subtraction below from going under zero, as sizes are unsigned.
    ASSERT_GT(bytes.size(), 8000);
    // The song was heard at first. Without this a recording of pure silence would pass.
    EXPECT_NE(bytes.find_first_not_of('\0'), bytes.npos);
    EXPECT_EQ(bytes.find_first_not_of('\0', bytes.size() - 8000), bytes.npos);
}

TEST(Sound, AMachineThatIsTooBusyForSmallBuffersGetsLargerOnes) {
    const Recording recording;
    setenv("SDL_DISKAUDIODELAY", "40", 1); // milliseconds between buffers
    // Static, because SDL_mixer takes a plain function and a lambda that captures can't become
    // one. Atomic, because the audio thread writes it while the test waits.
    static std::atomic<int> bytes;
    const auto bufferSize = [] {
        bytes = 0;
        const auto look = [](int, void*, int length, void*) { bytes = length; };
        // An effect on the finished mix is called once per buffer with its length in bytes, so the
        // first call after the reset tells the present size.
        Mix_RegisterEffect(MIX_CHANNEL_POST, look, nullptr, nullptr);
        while (bytes == 0) std::this_thread::yield();
        Mix_UnregisterAllEffects(MIX_CHANNEL_POST);
        return bytes.load();
    };
    {
        Audio audio(
            false, [] { return 0.0; }, [](std::string_view) { return "bar 0.1\nvoice v flute\nv | c5 |"; });
        audio.setMusicVolume(0);
        audio.playMusic("sound/song.mp3");
        const int first = bufferSize();
        while (audio.isMusicPlaying()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        // The larger buffer is expected with the next piece of music, and that piece must survive
        // the change.
        audio.playMusic("sound/song.mp3");
        EXPECT_EQ(bufferSize(), 2 * first);
        EXPECT_TRUE(audio.isMusicPlaying());
    }
    // Otherwise later recordings in this process would be slowed down too.
    unsetenv("SDL_DISKAUDIODELAY");
    EXPECT_EQ(recording.bytes().find_first_not_of('\0'), std::string::npos) << "music that is off was heard";
}

// The dummy driver takes samples as fast as a real one, and throws them away.
TEST(Sound, TheSpeakerPlaysMusicToItsEnd) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::string beep = "bar 0.2\nvoice v flute\nv | c5 |";
    // This clock stands still, so the end of the music can't come from it but only from the
    // device.
    Audio audio(false, [] { return 0.0; }, [&](std::string_view) { return beep; });
    audio.playEffect("sound/beep.mp3", true);
    audio.playMusic("sound/beep.mp3");
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_TRUE(audio.isMusicPlaying());
    audio.pauseAll();
    // The beep is short, so it would be over by now if the pause didn't hold it.
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
    EXPECT_TRUE(audio.isMusicPlaying());
    audio.resumeAll();
    // Looks twenty times a second and gives up after 5 s, so a slow machine has time and a fast
    // one doesn't wait.
    for (int i = 0; i < 100 && audio.isMusicPlaying(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_FALSE(audio.isMusicPlaying());
}
