#pragma once
#include "common/StaticData.h"
#include "common/records/Pet.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Settings.h"

namespace common {

bool isBaby(const PetRecord& pet, const PetType& type);
// A lamb wants milk at the intervals of its breed, a grown sheep when its last meal has turned to wool.
bool isHungry(const PetRecord& pet, const PetType& type);
bool isDirty(const PetRecord& pet, const PetType& type);

// The growing time of a pet's wool, and what it brings. A sticker changes it all.
struct Wool {
    int growingTime = 0; // seconds
    int price = 0;       // gold
    int exp = 0;
};
Wool woolOf(const PetRecord& pet, const PetType& type, const StaticData& data);
Wool woolOf(const PetType& type, bool applySticker, const StaticData& data);
// The items that a harvest of wool brings besides gold and experience.
std::vector<DropRow> woolDrops(const PetRecord& pet, const PetType& type, const StaticData& data);
// What a sticker does to breeds with this wool time; null when it does nothing.
const StickerMultiple* getStickerMultiple(int time, const StaticData& data);

// Seconds of wool that have grown so far.
int grownWool(const PetRecord& pet);
bool isReadyToCut(const PetRecord& pet, const PetType& type, const StaticData& data);

// Ends a meal: its wool begins to grow, together with what is left to grow from the meal before.
void completeMeal(PetRecord& pet, int woolTimeAdd);

// Stars of a pet: 0 up to its rareness, which is full quality.
int getPetGradeFromExp(int quality, int maxQuality, int rareness);
// The quality at which the star of this number is full.
double totalRequiredExp(int grade, int maxQuality, int rareness);
// How far a star between two qualities is filled, 0 to 1.
double getStarRatio(double quality, double low, double high);
// The filled part of a pet's whole row of stars, 0 to 1, in tenths of a star.
double getStarMeter(int quality, int maxQuality, int rareness);

CharmPoint getCharmPointInfo(const PetType& type);
std::string getPetMainCharm(const PetType& type); // "cute", "grace" or "chic"

// Advances the record's elapsed-time counters.
void passTime(PetRecord& pet, int seconds);

}
