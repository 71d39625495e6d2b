#include "app/Options.h"
#include "app/Script.h"
#include "app/Session.h"
#include "engine/Driver.h"
#include "game/lib/Game.h"
#include "game/loading/LoadOwnerDataCmd.h"

#include <benchmark/benchmark.h>

// A player comes back: the whole start until the farm is drawn, but without the splash. Before a window,
// the game also waits for its next frame as often as `frames` says, a sixtieth of a second each.
static void SecondStart(benchmark::State& state) {
    const auto home = std::filesystem::temp_directory_path() / "lanholm-bench-start";
    std::filesystem::remove_all(home);
    const app::Options options{.engine = {.headless = true, .assets = "assets", .home = home},
                               .entry = "updater"};
    {
        engine::Engine engine(options.engine);
        app::Session session(options);
        engine::Driver driver(engine, session.clock());
        app::addCommands(driver, session);
        driver.command("farm");
    }
    int frames = 0;
    for (auto _ : state) {
        engine::Engine engine(options.engine);
        app::Session session(options);
        engine.frame(0);
        for (frames = 1; !session.game().use<game::LoadOwnerDataCmd>().hadLoadComplete(); ++frames)
            engine.frame(1.0 / 60);
        engine.draw();
    }
    state.counters["frames"] = frames;
    std::filesystem::remove_all(home);
}
BENCHMARK(SecondStart)->Unit(benchmark::kMillisecond)->UseRealTime();
