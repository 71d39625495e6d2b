#include "engine/Engine.h"
#include "engine/Touch.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/farm/Looks.h"
#include "lanholm/gif/GIFRecorderNode.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

using namespace Lanholm;

namespace {

// 40 x 40 tiles with 200 fields, 300 decorations and 100 sheep that wander.
std::shared_ptr<FarmFacade> fullFarm() {
    const auto farm = engine::make<FarmFacade>();
    farm->setCitySize(40);
    farm->setBackgroundType(BACK_GROUND_NIGHT);
    constexpr int CROPS[] = {101, 102, 103, 104, 105, 106};
    for (int i = 0; i < 200; ++i) {
        farm->addSlot(i, {i / 20 * 2, i % 20 * 2}, FIELD_GOLD);
        farm->setPlantType(i, CROPS[i % 6]);
        farm->setPlantState(i, static_cast<PlantState>(i % 7));
    }
    struct Kind {
        int typeId, size;
        DecoAttribute attribute;
    };
    constexpr Kind KINDS[] = {{1, 3, FARM_DECO_ATTRIBUTE_NONE},   {31, 2, FARM_DECO_ATTRIBUTE_NONE},
                              {11, 1, FARM_DECO_ATTRIBUTE_FENCE}, {21, 1, FARM_DECO_ATTRIBUTE_TILE},
                              {41, 1, FARM_DECO_ATTRIBUTE_NONE},  {32, 1, FARM_DECO_ATTRIBUTE_NONE}};
    for (int i = 0; i < 300; ++i) {
        const Kind& kind = KINDS[i % 6];
        const TilePosition near(20 + i * 7 % 20, i * 13 % 40);
        const auto place =
            kind.attribute == FARM_DECO_ATTRIBUTE_TILE ? FARM_PLACE_TYPE_TILE : FARM_PLACE_TYPE_GENERAL;
        farm->addDeco({i, kind.typeId, kind.size, kind.size,
                       farm->getEmptyArea(near, kind.size, kind.size, place), false, kind.attribute});
    }
    for (int i = 0; i < 100; ++i) farm->addPet(PetKey(1, 1, i), i % 6 + 1);
    return farm;
}

// The full farm in a window of 1920 x 1080 without a GPU, at a zoom in hundredths.
struct Scene {
    engine::Engine engine{{.width = 1920, .height = 1080, .headless = true, .assets = "assets", .seed = 1}};
    std::shared_ptr<FarmFacade> farm = engine.root().add(fullFarm());

    explicit Scene(const benchmark::State& state) {
        const float zoom = static_cast<float>(state.range(0)) / 100;
        farm->getGameZoomLayer()->setScale(zoom);
        farm->getGameObjectLayer()->setPosition(engine::Point{240, 160} / zoom -
                                                engine::Point{250, 250 - 500});
        for (int i = 0; i < 600; ++i) frame(engine::Engine::FRAME); // warms the raster cache
    }
    void frame(double seconds) {
        engine.frame(seconds);
        engine.draw();
    }
};

// Nothing moves: what it costs to find that out.
void FarmAtRest(benchmark::State& state) {
    Scene scene(state);
    for (auto _ : state) scene.frame(0);
}

// The same frame, after the window has lost its contents.
void FarmFullRepaint(benchmark::State& state) {
    Scene scene(state);
    SDL_Event exposed{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_EXPOSED}};
    for (auto _ : state) {
        SDL_PushEvent(&exposed);
        scene.frame(0);
    }
}

// The sheep move, and little else: a mill, fireflies.
void FarmLeftAlone(benchmark::State& state) {
    Scene scene(state);
    for (auto _ : state) scene.frame(engine::Engine::FRAME);
}

void FarmDragged(benchmark::State& state) {
    Scene scene(state);
    const engine::Point middle{240, 160};
    scene.engine.touches().down(middle);
    for (auto _ : state) {
        const auto angle = static_cast<float>(scene.engine.time()) * 2;
        scene.engine.touches().move(middle + engine::Point{std::cos(angle), std::sin(angle)} * 120);
        scene.frame(engine::Engine::FRAME);
    }
}

// A frame that the recorder captures, as every fourth is. The column "CPU" is the frame loop's share; "Time"
// includes the recorder's thread, which only a headless engine waits for.
void FarmRecorded(benchmark::State& state) {
    constexpr int FRAMES_PER_SECOND = 15;
    Scene scene(state);
    const auto camera = GIFRecorderNode::create(140, 60, 400, 400);
    camera->start({}, FRAMES_PER_SECOND);
    for (auto _ : state) scene.frame(1.0 / FRAMES_PER_SECOND);
}

void atZooms(benchmark::internal::Benchmark* benchmark) {
    benchmark->Arg(30)->Arg(60)->Arg(100)->Arg(150)->Unit(benchmark::kMillisecond);
}
BENCHMARK(FarmAtRest)->Apply(atZooms);
BENCHMARK(FarmFullRepaint)->Apply(atZooms);
BENCHMARK(FarmLeftAlone)->Apply(atZooms);
BENCHMARK(FarmDragged)->Apply(atZooms)->Iterations(600);
BENCHMARK(FarmRecorded)->Apply(atZooms)->Iterations(150);

}
