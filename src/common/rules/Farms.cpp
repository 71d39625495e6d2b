/*
 * Works out how fields and decorations change with time and which tiles they take up or guard.
 * passTime moves the elapsed counters on; nextStage then holds a field's counter against
 * stateDuration and returns the state to follow, without writing it to the record. The wolf statue
 * rules turn a statue's type and rotation into offsets and compare those with the position of a
 * field.
 */
#include "common/rules/Farms.h"

#include "common/Saturate.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/rules/Levels.h"
#include "common/rules/Traps.h"

namespace common {
namespace {

constexpr int FIELD_SIZE = 2;
constexpr double HONEY_SLOWS = 10;

// Honey keeps a thief eating, but not the owner's own sheep.
bool isStuckInHoney(const FieldRecord& field, const StaticData& data) {
    return field.attachedUserId != field.userId && trapOf(field.useItemId, data) == Trap::HONEY;
}

}

std::optional<int> stateDuration(const FieldRecord& field, const StaticData& data) {
    const CropType* crop = data.cropOn(field);
    if (!crop) return std::nullopt;
    switch (field.state) {
    case FieldState::GROW: return crop->growDuration;
    case FieldState::BEARED:
        // A helpFriendUserId of -1 selects the plain fresh time, another value the one for helped
        // crops.
        return field.helpFriendUserId == -1 ? crop->freshDuration : crop->helpedFreshDuration;
    case FieldState::INTERRUPTED:
        return saturate(crop->eatDuration * (isStuckInHoney(field, data) ? HONEY_SLOWS : 1));
    default: return std::nullopt;
    }
}

std::optional<FieldState> nextStage(const FieldRecord& field, int ownerLevel, const StaticData& data,
                                    int early) {
    const auto duration = stateDuration(field, data);
    // For a duration of 60, the default `early` of -1 ends the state at 61 passed seconds, an
    // `early` of 2 at 58.
    if (!duration || saturatedSum(field.passUpdatedAt, early) < *duration) return std::nullopt;
    if (field.state == FieldState::GROW) return FieldState::BEARED;
    if (field.state == FieldState::INTERRUPTED) return FieldState::DONE;
    // Only BEARED gets this far, because stateDuration is empty for the states not handled above.
    if (isProtected(ownerLevel, &NewbieAdvantage::N1, data.settings)) return std::nullopt;
    return FieldState::WITHERED;
}

bool isEatenBy(const FieldRecord& field, const PetRecord& pet) {
    return field.state == FieldState::INTERRUPTED && field.attachedUserId == pet.userId &&
           field.attachedPetId == pet.petId;
}

int getHappyPoint(const DecoRecord& deco, const StaticData& data) {
    const DecoType* type = data.typeOf(deco);
    // The population of a wolf is the number of places it guards (see guardedPlaces), so it must
    // not be added to the pet capacity.
    if (!type || deco.state == DecoState::BUILDING || type->type == ItemCategory::SHEEPART ||
        type->type == ItemCategory::WOLF)
        return 0;
    return type->population;
}

std::vector<Tile> guardedPlaces(const DecoType& type, bool rotated) {
    static constexpr Tile PLACES[] = {{2, 0}, {-2, 0}, {0, 2}, {0, -2}, {2, 2}, {-2, -2}, {-2, 2}, {2, -2}};
    if (type.type != ItemCategory::WOLF) return {};
    // The order of the table matters: a population of 4 takes the straight neighbours, 8 the
    // corners as well. The clamp keeps other settings within the table.
    std::vector<Tile> places(PLACES, PLACES + std::clamp(type.population, 0, int(std::size(PLACES))));
    // Rotation swaps the axes; the corners stay where they are.
    for (Tile& place : places)
        if (rotated && (place.x == 0 || place.y == 0)) std::swap(place.x, place.y);
    return places;
}

bool isGuarding(const DecoRecord& deco, const DecoType& type, const FieldRecord& field) {
    // The offset runs from the statue to the field, as in the table, and must match exactly: a
    // field one tile off a guarded place is not guarded.
    const Tile offset{saturatedDifference(field.x, deco.x), saturatedDifference(field.y, deco.y)};
    return std::ranges::count(guardedPlaces(type, isRotated(deco.direction)), offset) > 0;
}

void passTime(FieldRecord& field, int seconds) {
    field.passUpdatedAt = saturatedSum(field.passUpdatedAt, seconds);
}

void passTime(DecoRecord& deco, int seconds) {
    for (int* pass : {&deco.passCreatedAt, &deco.passStateUpdatedAt, &deco.passTouchedAt})
        *pass = saturatedSum(*pass, seconds);
}

Footprint footprintOf(const FieldRecord& field) { return {field.x, field.y, FIELD_SIZE, FIELD_SIZE}; }

Footprint footprintOf(const DecoRecord& deco, const DecoType& type) {
    if (isRotated(deco.direction)) return {deco.x, deco.y, type.sizeY, type.sizeX};
    return {deco.x, deco.y, type.sizeX, type.sizeY};
}

Layer layerOf(const DecoType& type) {
    return type.type == ItemCategory::TILE ? Layer::FLOOR : Layer::STANDING;
}

}
