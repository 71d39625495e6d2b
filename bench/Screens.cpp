#include "app/Options.h"
#include "app/Script.h"
#include "app/Session.h"
#include "engine/Driver.h"
#include "game/hud/MainUIMediator.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace {

constexpr const char* ENTRIES[] = {"shop",    "inven",  "edit",   "quest", "demand",
                                   "make",    "battle", "trade",  "diary", "mail",
                                   "achieve", "record", "friend", "guest", "option"};

template <class F> double cpuMilliseconds(F f) {
    const std::clock_t start = std::clock();
    f();
    return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

// In a window that fills the screen, the veteran opens an entry of the menu for the first time, with none of
// its pictures rasterised but the backgrounds that the menu has prepared. The time is from the tap to the
// first drawn frame; `slowest` is the worst of the next second's frames, in which answers arrive and the
// window springs open.
void ScreenOpens(benchmark::State& state) {
    const char* entry = ENTRIES[state.range(0)];
    const auto home = std::filesystem::temp_directory_path() / "lanholm-bench-screens";
    std::filesystem::remove_all(home);
    const app::Options options{
        .engine = {.width = 1920, .height = 1080, .headless = true, .assets = "assets", .home = home},
        .entry = "main"};
    engine::Engine engine(options.engine);
    app::Session session(options);
    engine::Driver driver(engine, session.clock());
    app::addCommands(driver, session);
    driver.command("server plan tests/plans/veteran.json");
    engine.draw();
    driver.command("farm");
    const auto frame = [&] {
        driver.wait(engine::Engine::FRAME);
        engine.draw();
    };
    auto& menu = session.game().use<game::MainUIMediator>();
    if (!menu.isOpen()) driver.tap("MainUI/btn_UI_On");
    for (int i = 0; i < 60; ++i) frame();

    for (auto _ : state) {
        const double opening = cpuMilliseconds([&] {
            driver.tap("MainUI/cmdlist#" + std::to_string(menu.slotOf(entry).value()));
            engine.draw();
        });
        state.SetIterationTime(opening / 1000);
    }
    double slowest = 0;
    for (int i = 0; i < 60; ++i) slowest = std::max(slowest, cpuMilliseconds(frame));
    state.counters["slowest"] = slowest;
    state.SetLabel(entry);
}
BENCHMARK(ScreenOpens)
    ->DenseRange(0, std::size(ENTRIES) - 1)
    ->Iterations(1)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}
