#include "engine/Engine.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/farm/Looks.h"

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

// One frame in a window of 960 x 640 without a graphics card, at a zoom in hundredths.
void FarmFrame(benchmark::State& state) {
    engine::Engine engine({.headless = true, .assets = "assets", .seed = 1});
    const auto farm = engine.root().add(fullFarm());
    const float zoom = static_cast<float>(state.range(0)) / 100;
    farm->getGameZoomLayer()->setScale(zoom);
    farm->getGameObjectLayer()->setPosition(engine::Point{240, 160} / zoom - engine::Point{250, 250 - 500});
    const auto frame = [&] {
        engine.frame(1 / 60.0);
        engine.draw();
    };
    for (int i = 0; i < 1200; ++i) frame(); // all motions have been seen
    for (auto _ : state) frame();
}
BENCHMARK(FarmFrame)->Arg(30)->Arg(45)->Arg(60)->Arg(80)->Arg(100)->Arg(125)->Arg(150)->Unit(
    benchmark::kMillisecond);

}
