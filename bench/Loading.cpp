/*
 * Measures how long it takes to take in the game's static data and a login's answer, both blown up
 * to a large size. One benchmark only parses the two JSON texts; the other also turns them into
 * the game's own models. The gap between them is the cost of everything after the parsing. Both
 * build their texts before the timed loop, from the same two functions.
 */
#include "common/StaticData.h"
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Pet.h"
#include "engine/Engine.h"
#include "game/Start.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/model/EnvironmentData.h"
#include "lanholm/App.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <fstream>

using nlohmann::json;

namespace {

constexpr std::size_t DATA_SIZE = 2 << 20;

// The game's data as it is, and again with other ids until there are 2 MB of it.
std::string largeGameData() {
    json document;
    for (const auto& file : std::filesystem::directory_iterator("assets/data"))
        if (file.path().extension() == ".json")
            document[file.path().stem()] = json::parse(std::ifstream(file.path()));
    // The copies are made from this snapshot: taken from the growing document, each pass would
    // copy the earlier copies too and repeat ids. Being const, it can't gain a missing key through
    // [], so the data must hold all five lists.
    const json once = document;
    // Stops at the first whole copy that reaches the size, so the text is usually somewhat longer
    // than DATA_SIZE.
    for (int copy = 1; document.dump().size() < DATA_SIZE; ++copy) {
        for (const char* list :
             {"petTypeList", "decoTypeList", "itemTypeList", "questTypeList", "cropTypeList"}) {
            for (json type : once[list]) {
                // Keeps ids apart as long as the real ones stay below 100,000: 101 becomes 100101
                // in the first copy and 200101 in the second.
                type["id"] = type["id"].get<int>() + copy * 100'000;
                document[list].push_back(std::move(type));
            }
        }
    }
    return document.dump();
}

// What a login brings to a farm with 200 fields, 200 decorations and 100 sheep.
std::string largeFarm() {
    common::FieldRecord field{.userId = 1, .farmId = 1, .state = common::FieldState::GROW, .cropTypeId = 101};
    common::DecoRecord deco{.decoTypeId = 1, .userId = 1, .farmId = 1, .x = 1, .y = 1};
    deco.createdAt = deco.stateUpdatedAt = "2026-01-01 12:00:00";
    common::PetRecord pet{.petTypeId = 1, .userId = 1, .farmId = 1, .currentUserId = 1, .currentFarmId = 1};
    pet.name = "もも";
    pet.lastFeedStartAt = pet.lastFeedCompleteAt = pet.lastBathAt = pet.buyAt = deco.createdAt;

    json answer{{"state", "ok"}, {"user", {{"userId", 1}}}};
    answer["updatedFarms"] = {{{"userId", 1}, {"farmId", 1}, {"farmSize", 40}}};
    for (int id = 0; id < 200; ++id) {
        // A field and a decoration may share a number, since they travel in separate lists.
        field.fieldId = deco.decoId = id;
        answer["updatedFields"].push_back(common::write(field));
        answer["updatedDecos"].push_back(common::write(deco));
    }
    for (int id = 0; id < 100; ++id) {
        pet.petId = id;
        answer["ownerPets"].push_back(common::write(pet));
    }
    // The same hundred sheep go out twice, once as the owner's and once as those in the city.
    answer["cityPets"] = answer["ownerPets"];
    return answer.dump();
}

void LoadingPlainParse(benchmark::State& state) {
    const std::string data = largeGameData(), farm = largeFarm();
    for (auto _ : state) {
        benchmark::DoNotOptimize(json::parse(data));
        benchmark::DoNotOptimize(json::parse(farm));
    }
    state.SetLabel(std::to_string(data.size()) + " and " + std::to_string(farm.size()) + " bytes");
}

// The same texts, until the last list is filled.
void Loading(benchmark::State& state) {
    const std::string data = largeGameData(), farm = largeFarm();
    engine::Engine engine({.headless = true, .assets = "assets"});
    Lanholm::App app({.headless = true});
    game::Game game(app);
    game::startFeatures(game);
    for (auto _ : state) {
        // Assigns only the base part, so the model object stays the one that the game already
        // holds.
        static_cast<common::StaticData&>(game.use<game::EnvironmentData>()) =
            common::StaticData(json::parse(data));
        // From the second iteration on, this loads over models that the same answer has already
        // filled.
        game.use<game::DispatchResponseCmd>().load(game::DispatchResponseCmd::LOGIN,
                                                   *game::Answer::decode(farm));
    }
}

BENCHMARK(LoadingPlainParse)->Unit(benchmark::kMillisecond);
BENCHMARK(Loading)->Unit(benchmark::kMillisecond);

}
