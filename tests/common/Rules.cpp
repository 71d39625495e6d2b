/*
 * Checks the game's rules as plain functions: prices, stars, wool, levels, locks and guarded
 * places, and how they bear numbers at the limits of int. Rules with many cases have a table of
 * inputs and results. Locks are asked of a player with fixed answers, so no game has to run.
 */
#include "common/records/types/Deco.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Settings.h"
#include "common/rules/Farms.h"
#include "common/rules/Levels.h"
#include "common/rules/Locks.h"
#include "common/rules/Pets.h"
#include "common/rules/Prices.h"

#include <nlohmann/json.hpp>

using namespace common;

namespace {

TEST(Prices, WaitingCostsMoreCandyTheLongerItIs) {
    // The pairs 71 and 72, and 575 and 576, stand on both sides of a step. No wait, or one already
    // over, costs nothing.
    const std::pair<int, int> cases[] = {{-5, 0},  {0, 0},    {1, 1},    {71, 1},   {72, 2},    {575, 2},
                                         {576, 3}, {1224, 4}, {2016, 5}, {3600, 6}, {86400, 33}};
    for (const auto& [seconds, candies] : cases) EXPECT_EQ(getRequireMagicNum(seconds), candies) << seconds;
}

TEST(Pets, QualityBecomesStars) {
    // The last star needs the full quality: 99 of 100 gives four of five, 100 gives five. With two
    // stars the first comes at 50, not at 49. Quality beyond the maximum adds no star: 150 of 100
    // with one star stays at 1.
    struct {
        int quality, maxQuality, rareness, grade;
    } const cases[] = {{0, 100, 5, 0},  {5, 100, 5, 1},   {14, 100, 5, 1},   {60, 100, 5, 4},
                       {99, 100, 5, 4}, {100, 100, 5, 5}, {25, 100, 4, 1},   {49, 100, 2, 0},
                       {50, 100, 2, 1}, {99, 100, 1, 0},  {665, 1000, 3, 2}, {150, 100, 1, 1}};
    for (const auto& [quality, maxQuality, rareness, grade] : cases)
        EXPECT_EQ(getPetGradeFromExp(quality, maxQuality, rareness), grade) << quality << " " << rareness;
    // The second of three stars is full a little after the grade counts it.
    EXPECT_LT(getStarRatio(665, totalRequiredExp(1, 1000, 3), totalRequiredExp(2, 1000, 3)), 1);
    // One full star and nine tenths of the second, out of three: 1.9 / 3.
    EXPECT_DOUBLE_EQ(getStarMeter(660, 1000, 3), 19.0 / 30);
    EXPECT_EQ(getStarRatio(670, totalRequiredExp(1, 1000, 3), totalRequiredExp(2, 1000, 3)), 1);
}

// Meals add up: 100 and 50 let 150 grow in all. The second comes when 40 have grown and must
// neither drop them nor the 60 still to come. So 109 more make 149, and even 1000 more stop at
// 150.
TEST(Pets, AMealEatenEarlyLosesNoWool) {
    PetRecord pet;
    completeMeal(pet, 100);
    passTime(pet, 40);
    EXPECT_EQ(grownWool(pet), 40);
    completeMeal(pet, 50);
    EXPECT_EQ(grownWool(pet), 40);
    passTime(pet, 109);
    EXPECT_EQ(grownWool(pet), 149);
    passTime(pet, 1000);
    EXPECT_EQ(grownWool(pet), 150);
}

TEST(Levels, EndAtTheHighest) {
    Settings settings;
    settings.maxLevel = 4;
    // The first entry is what level 2 needs. Level 9 is held at the highest, 4, and takes the
    // third entry, 60. Level 3 spans 60 - 30 = 30, and the highest spans nothing.
    settings.expTable = {10, 30, 60, 100};
    // The first entry belongs to level 1. From level 1 the next higher limit is the 5 at level 3;
    // at the highest level there is none, so the level itself comes back.
    settings.levelSlotLimit = {4, 4, 5, 6};
    EXPECT_EQ(getExp(0, settings), 0);
    EXPECT_EQ(getExp(2, settings), 10);
    EXPECT_EQ(getExp(9, settings), 60);
    EXPECT_EQ(getLevelSpan(3, settings), 30);
    EXPECT_EQ(getLevelSpan(4, settings), 0);
    EXPECT_EQ(getCurLevelSlotLimitNum(0, settings), 4);
    EXPECT_EQ(getNextSlotLimitUnlockLevel(1, settings), 3);
    EXPECT_EQ(getNextSlotLimitUnlockLevel(4, settings), 4);
}

// A player who never changes. The locks below sit right at these numbers or one beside them, so a
// new value here changes what they expect.
struct Shepherd : Progress {
    int level() const override { return 5; }
    int farmSize() const override { return 10; }
    int adultPetNum() const override { return 2; }
    int babyPetNum() const override { return 1; }
    int friendNum() const override { return 0; }
    bool isCompleteQuest(const Id& id) const override { return id == 3; }
    bool isDoingQuest(const Id& id) const override { return id == 4; }
    int petNum(const Id& id) const override { return id == 7 ? 2 : 0; }
    std::int64_t itemNum(const Id& id) const override { return id == 6 ? 1000 : 0; }
    int placedDecoNum(const Id& id) const override { return id == 1; }
    int actionNum(const Id& id) const override { return id == 12 ? 2 : 0; }
};

TEST(Locks, OpenWhenAllIsMet) {
    // On the right stand the unmet conditions, each followed by the ids that fail. Their order is
    // the rules' own and not that of the JSON. Unknown names and values of the wrong shape lock
    // nothing. A pair is an id and the number needed: [7, 3] fails with 2 pets, [7, 2] passes.
    const std::pair<const char*, std::string> cases[] = {
        {R"({})", ""},
        {R"({"anything": 1, "cashField": "text"})", ""},
        {R"({"minLevel": "5", "maxLevel": 5, "sizeMin": 10, "sizeMax": 10, "petNumMin": 2, "babyPetNumMax": 1})",
         ""},
        {R"({"minLevel": 6, "maxLevel": 4, "friendNumMin": 1})", "maxLevel minLevel friendNumMin "},
        {R"({"level": 6, "farmSize": 12})", ""},
        {R"("")", ""},
        {R"("soon")", ""},
        {R"([1])", ""},
        {R"({"questDone": "5", "petHave": 9})", ""},
        {R"({"questDone": [3, 4, 5], "questDoing": [4]})", "questDone 4 5 "},
        {R"({"petHave": [7]})", ""},
        {R"({"petHave": [[7, 3], 9, [7, 2]], "itemHave": [[6, 1001]]})", "petHave 7 9 itemHave 6 "},
        {R"({"decoPlaced": [1, [1, 2]]})", "decoPlaced 1 "},
        {R"({"action": [13, [12, 2]]})", ""},
        {R"({"action": [[12, 3]]})", "action 12 "},
    };
    for (const auto& [lock, unmet] : cases) {
        std::string found;
        for (const auto& condition : unmetConditions(read<LockBy>(nlohmann::json::parse(lock)), Shepherd())) {
            // Every name and id brings its own space, so an open lock leaves an empty text.
            found += std::string(condition.name) + " ";
            for (const Id& id : condition.ids) found += id.text() + " ";
        }
        EXPECT_EQ(found, unmet) << lock;
    }
}

TEST(Prices, AnUnlockPriceIsItsFirstRowOfGoldOrCandy) {
    using enum UnlockPrice::Type;
    // A row may name its item by itemTypeId and num or by id and amount. No rows at all mean a
    // price of nothing, but rows without gold or candy give no price, which is not the same.
    const std::pair<const char*, std::optional<UnlockPrice>> cases[] = {
        {R"([{"itemTypeId": 8, "num": 30}])", UnlockPrice{CASH, 30}},
        {R"([{"id": 6, "amount": 500}, {"id": 8, "amount": 1}])", UnlockPrice{MONEY, 500}},
        {R"([])", UnlockPrice{NONE, 0}},
        {R"([{"id": 12, "amount": 5}])", std::nullopt},
    };
    for (const auto& [rows, price] : cases)
        EXPECT_EQ(setBuyPriceInfo(fromText<std::vector<UnlockPriceRow>>(rows)), price) << rows;
}

// Adding to INT32_MAX would overflow, which is undefined for a signed int, so times must stop at
// the limit.
TEST(Rules, ExtremeNumbersDoNotWrapAround) {
    PetRecord pet;
    pet.passBath = pet.woolGrowingTime = INT32_MAX;
    passTime(pet, 10);
    completeMeal(pet, 10);
    EXPECT_EQ(pet.passBath, INT32_MAX);
    EXPECT_EQ(pet.woolGrowingTime, INT32_MAX);

    EXPECT_EQ(getLevelSpan(INT32_MAX, {.expTable = {10, 30}, .maxLevel = 3}), 0);

    Placement placement(10);
    // From 1 with the largest width the right edge lies beyond int, yet the object must still
    // cover the tile at 9, 9.
    placement.put({1, 1, INT32_MAX, INT32_MAX}, Layer::STANDING);
    EXPECT_FALSE(placement.isFree({9, 9}, Layer::STANDING));
    EXPECT_FALSE(placement.isInside({0, 0, -1, 1}));
    // A size below zero can't be placed, and the wish comes back as it was.
    EXPECT_EQ(placement.getEmptyArea({3, 3, INT32_MIN, 1}, Layer::FLOOR), (Tile{3, 3}));
}

TEST(Farms, AWolfStatueGuardsThePlacesAroundIt) {
    DecoType type;
    type.type = common::ItemCategory::WOLF;
    type.population = 2;
    const auto guards = [&](Tile place, bool rotated) {
        // Exactly one: a place listed twice fails as well as a missing one.
        return std::ranges::count(guardedPlaces(type, rotated), place) == 1;
    };
    // With a population of 2 the rotation decides which line is guarded. With 9 the corner belongs
    // to it even when rotated.
    EXPECT_TRUE(guards({2, 0}, false));
    EXPECT_FALSE(guards({2, 0}, true));
    EXPECT_TRUE(guards({0, -2}, true));
    EXPECT_FALSE(guards({-2, -2}, true));
    type.population = 9;
    EXPECT_TRUE(guards({-2, -2}, true));
}

}
