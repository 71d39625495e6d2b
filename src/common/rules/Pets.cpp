/*
 * Derives a pet's needs, wool and stars from its record and its breed. passTime moves the elapsed
 * counters on, and completeMeal restarts the one since the last meal, from which isHungry and
 * grownWool both measure. The star functions share the rates of gradeRates, so a change there
 * moves the grades and the drawn stars together.
 */
#include "common/rules/Pets.h"

#include "common/Saturate.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Settings.h"

#include <cmath>

namespace common {
namespace {

// The share of the full quality from which on each star counts. The second of three is drawn full a little
// later (totalRequiredExp).
std::span<const double> gradeRates(int rareness) {
    // The tables are static because the returned span only points to them.
    static constexpr double ONE[] = {1};
    static constexpr double TWO[] = {0.5, 1};
    static constexpr double THREE[] = {0.33, 0.66, 1};
    static constexpr double FOUR[] = {0.25, 0.5, 0.75, 1};
    static constexpr double FIVE[] = {0.05, 0.15, 0.35, 0.6, 1};
    switch (rareness) {
    case 2: return TWO;
    case 3: return THREE;
    case 4: return FOUR;
    case 5: return FIVE;
    // Rareness 1 and values outside the table have a single star, which takes full quality.
    default: return ONE;
    }
}

}

bool isBaby(const PetRecord& pet, const PetType& type) { return pet.growPoint < type.maxGrowPoint; }

bool isHungry(const PetRecord& pet, const PetType& type) {
    return pet.passFeedComplete > (isBaby(pet, type) ? type.babyFeedInterval : pet.lastAddedWoolGrowingTime);
}

bool isDirty(const PetRecord& pet, const PetType& type) {
    return !isBaby(pet, type) && pet.passBath > type.bathInterval;
}

const StickerMultiple* getStickerMultiple(int time, const StaticData& data) {
    const auto& rows = data.stickerMultiple;
    // The time must match exactly. The search runs from the back, so the last of several rows with
    // the same time wins.
    const auto row = std::ranges::find(rows.rbegin(), rows.rend(), time, &StickerMultiple::time);
    return row == rows.rend() ? nullptr : &*row;
}

Wool woolOf(const PetType& type, bool applySticker, const StaticData& data) {
    const Wool wool{type.totalWoolGrowingTime, type.woolPrice(), type.exp};
    // The row is looked up by the breed's own growing time, before the sticker changes it;
    // woolDrops uses the same key.
    const StickerMultiple* sticker = applySticker ? getStickerMultiple(wool.growingTime, data) : nullptr;
    if (!sticker) return wool;
    return {saturate(wool.growingTime * sticker->timeMultiple), saturate(wool.price * sticker->getMultiple),
            saturate(wool.exp * sticker->getMultiple)};
}

Wool woolOf(const PetRecord& pet, const PetType& type, const StaticData& data) {
    return woolOf(type, pet.applySticker, data);
}

std::vector<DropRow> woolDrops(const PetRecord& pet, const PetType& type, const StaticData& data) {
    std::vector<DropRow> drops = type.dropItem.harvest;
    const StickerMultiple* sticker =
        pet.applySticker ? getStickerMultiple(type.totalWoolGrowingTime, data) : nullptr;
    if (sticker)
        for (DropRow& drop : drops) drop.num = saturate(drop.num * sticker->getMultiple);
    return drops;
}

int grownWool(const PetRecord& pet) {
    const int growing = pet.lastAddedWoolGrowingTime;
    // woolGrowingTime includes the whole last meal, so that part is taken out and only the seconds
    // passed since then are put back. With 300 in all, 100 of them from the last meal and 40
    // seconds passed, 240 have grown.
    return saturate(static_cast<double>(pet.woolGrowingTime) - growing +
                    std::min(pet.passFeedComplete, growing));
}

bool isReadyToCut(const PetRecord& pet, const PetType& type, const StaticData& data) {
    return !isBaby(pet, type) && grownWool(pet) >= woolOf(pet, type, data).growingTime;
}

void completeMeal(PetRecord& pet, int woolTimeAdd) {
    // This has to be read before both counters are overwritten. After 60 of 100 seconds, 40 are
    // left, and a meal of 200 makes that 240. The wool grown so far stays the same, as grownWool
    // takes this sum out again.
    const int stillGrowing =
        std::max(saturatedDifference(pet.lastAddedWoolGrowingTime, pet.passFeedComplete), 0);
    pet.woolGrowingTime = saturatedSum(pet.woolGrowingTime, woolTimeAdd);
    pet.lastAddedWoolGrowingTime = saturatedSum(stillGrowing, woolTimeAdd);
    pet.passFeedComplete = 0;
}

int getPetGradeFromExp(int quality, int maxQuality, int rareness) {
    const auto rates = gradeRates(rareness);
    // The rates rise, so the number of rates reached is the grade. At rareness 5 and a full
    // quality of 100, a quality of 40 passes 5, 15 and 35 and has 3 stars.
    return static_cast<int>(
        std::ranges::count_if(rates, [&](double rate) { return quality >= rate * maxQuality; }));
}

double totalRequiredExp(int grade, int maxQuality, int rareness) {
    const auto rates = gradeRates(rareness);
    if (grade <= 0) return 0;
    if (grade >= static_cast<int>(rates.size())) return maxQuality;
    const double rate = rareness == 3 && grade == 2 ? 0.67 : rates[static_cast<std::size_t>(grade) - 1];
    return rate * maxQuality;
}

double getStarRatio(double quality, double low, double high) {
    // Testing the upper end first also covers equal ends, which would otherwise divide by zero.
    if (quality >= high) return 1;
    return quality <= low ? 0 : (quality - low) / (high - low);
}

double getStarMeter(int quality, int maxQuality, int rareness) {
    constexpr int STEPS = 10; // of one star
    const int stars = static_cast<int>(gradeRates(rareness).size());
    double steps = 0;
    for (int star = 1; star <= stars; ++star)
        steps += STEPS * getStarRatio(quality, totalRequiredExp(star - 1, maxQuality, rareness),
                                      totalRequiredExp(star, maxQuality, rareness));
    // Rounding comes after the sum over all stars. At rareness 2, a quality of 75 out of 100 fills
    // 10 steps of the first star and 5 of the second: 15 / 20 = 0.75.
    return std::floor(steps) / (STEPS * stars);
}

CharmPoint getCharmPointInfo(const PetType& type) {
    // The last row counts; a breed without rows gets a default CharmPoint.
    return type.charmPoint.empty() ? CharmPoint() : type.charmPoint.back();
}

std::string getPetMainCharm(const PetType& type) { return getCharmPointInfo(type).main; }

void passTime(PetRecord& pet, int seconds) {
    if (pet.sheepartId != 0) return; // nobody can feed or wash it in a building
    for (int* pass : {&pet.passFeedStart, &pet.passFeedComplete, &pet.passIll, &pet.passTouch, &pet.passBath})
        *pass = saturatedSum(*pass, seconds);
}

}
