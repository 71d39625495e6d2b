/*
 * Lets the built-in bot play alone and checks that it keeps going. Watch counts farm updates as
 * the sign of life and turns script errors into test failures, while QuietLog remembers the bot's
 * last step for the failure message. One test runs long rounds with network failures and clock
 * jumps and limits the growth of memory; the other starts on farms where the bot's usual work is
 * blocked.
 */
#include "Play.h"
#include "common/Log.h"
#include "common/records/Item.h"
#include "game/features/levels/SheepUnLockPopupMediator.h"
#include "game/lib/ErrorHook.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/OptionProxy.h"

#include <malloc.h>
#include <random>

using namespace game;

#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace {

// The address sanitizer brings its own allocator, so its own count is used in that build.
// Otherwise large blocks, which malloc maps separately, are added to those in the heap.
double megabytesInUse() {
#ifdef __SANITIZE_ADDRESS__
    return static_cast<double>(__sanitizer_get_current_allocated_bytes()) / 1e6;
#else
    return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6;
#endif
}

struct Watch : Module {
    int farmsSeen = 0;
    explicit Watch(Game& run)
        : Module(run) {
        // Counts updates of the current farm, so repeated loads of the same farm count as well.
        observe(CurrentFarmInfoProxy::UPDATE, [this](bool) { ++farmsSeen; });
        observe(ErrorHook::SCRIPT_ERROR, [] { ADD_FAILURE() << "an exception ended a callback"; });
    }
};

// Keeps the steps and requests out of the log.
struct QuietLog {
    std::string lastStep;
    QuietLog() {
        // The sink holds a pointer to this object, so the destructor must take it away again. In
        // the tests the log is declared after Play and thus goes first; what Play logs at its end
        // no longer comes here.
        common::setLogSink([this](std::string_view line) {
            if (line.starts_with("[Ai]"))
                lastStep = line;
            else if (!line.starts_with("Network"))
                std::cerr << line << '\n';
        });
    }
    ~QuietLog() { common::setLogSink({}); }
};

}

// A round is five minutes of play, in which the network fails once; then the clock jumps by up to two hours.
// BOT_ROUNDS=144 plays twelve hours.
TEST(Bot, KeepsFarmingAndVisitingThroughClockJumpsAndNetworkFailures) {
    const char* wanted = std::getenv("BOT_ROUNDS");
    const int rounds = wanted ? std::stoi(wanted) : 3;
    Play play(VETERAN, Play::WITH_QUESTS);
    QuietLog log;
    const Watch& watch = play.use<Watch>();
    play.use<OptionProxy>().setOption(&Options::aiModeEnable, true);

    // The fixed seed gives the same failures and clock jumps on each run.
    std::mt19937 random(1);
    double settledMemory = 0;
    for (int round = 0; round < rounds; ++round) {
        const auto experience = play.serverItems(common::ItemType::EXP);
        const int failsAt = static_cast<int>(random() % 120);
        play.wait(failsAt);
        play.run("network off", "wait 10", "network on");
        // Evens out the random start of the failure: with failsAt 50 the waits are 50, 10 and 120
        // seconds, 180 in all. The last 120 complete the five minutes and must bring at least one
        // farm update.
        play.wait(170 - failsAt);
        const int farmsSeen = watch.farmsSeen;
        play.wait(120);

        ASSERT_GT(watch.farmsSeen, farmsSeen)
            << "stuck in round " << round << ": " << log.lastStep << play.driver.dump();
        // Experience falls at a new level.
        ASSERT_NE(play.serverItems(common::ItemType::EXP), experience) << "idle in round " << round;
        // Measured in the middle, when the caches have had time to fill; for three rounds that is
        // after the second. At the end up to 20 MB more are allowed.
        if (round == rounds / 2) settledMemory = megabytesInUse();
        if (wanted) std::cout << "round " << round << ": " << megabytesInUse() << " MB" << std::endl;
        play.driver.moveClock(static_cast<double>(random() % 7200));
    }
    EXPECT_LT(megabytesInUse(), settledMemory + 20);
}

TEST(Bot, GetsPastWhatItCannotDo) {
    const struct {
        const char *why, *plan;
        double seconds;
    } FARMS[] = {
        {"no gold for seeds", R"({"items": [[6, 0]], "pets": []})", 20},
        {"overcrowded", R"({"pets": [{"passBath": 9000}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}, {}]})", 30},
        {"no harvest before the first quests",
         R"({"fields": [{"state": "beared", "cropTypeId": 102}], "pets": []})", 110},
    };
    for (const auto& [why, plan, seconds] : FARMS) {
        Play play(plan);
        QuietLog log;
        const Watch& watch = play.use<Watch>();
        // The popup is open before the bot starts, so the bot has to close it before its other
        // work can go on.
        play.use<SheepUnLockPopupMediator>().show(1); // a popup that the bot has no rule for
        play.use<OptionProxy>().setOption(&Options::aiModeEnable, true);
        play.wait(seconds);
        EXPECT_GT(watch.farmsSeen, 0) << why << ": " << log.lastStep;
        EXPECT_FALSE(play.use<SheepUnLockPopupMediator>().isOpen()) << why;
    }
}
