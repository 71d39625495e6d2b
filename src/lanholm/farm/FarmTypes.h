#pragma once
#include "common/Id.h"

#include <cmath>
#include <compare>
#include <string>

// The types shared by the game and the farm view: object keys, positions and states.
namespace Lanholm {

// A pet is known by its owner, farm and number, a field and a decoration by their id.
struct PetKey {
    std::string text; // "userId_farmId_petId"

    explicit PetKey(std::string key)
        : text(std::move(key)) {}
    PetKey(const common::Id& userId, const common::Id& farmId, const common::Id& petId)
        : text(userId.text() + "_" + farmId.text() + "_" + petId.text()) {}
    auto operator<=>(const PetKey&) const = default;
};
using FieldId = common::Id;
using DecoId = common::Id;

// The ghost: the field or decoration that the player is just placing. It blocks nothing and reports no taps.
inline const common::Id GHOST = -1;

// A tile of the farm: x runs down to the left, y down to the right. Fractions are rounded down.
struct TilePosition {
    int x = 0, y = 0;

    TilePosition() = default;
    template <class X, class Y>
    TilePosition(X tileX, Y tileY)
        : x(static_cast<int>(std::floor(tileX)))
        , y(static_cast<int>(std::floor(tileY))) {}
    bool operator==(const TilePosition&) const = default;
};

// The prefix of the key in a tap's text: "1_17" is decoration 17.
enum FarmObjectKind { FARM_OBJECT_PET = 0, FARM_OBJECT_DECO = 1, FARM_OBJECT_SLOT = 2 };

// --- Pets

inline constexpr int PET_NAME_TAG = 1000; // of the label that the game hangs on a pet

enum PetGrowState { PET_GROW_STATE_BABY1, PET_GROW_STATE_BABY2, PET_GROW_STATE_BABY3, PET_GROW_STATE_ADULT };

enum PetAction {
    PET_ACTION_STATE_AI, // wanders, looks around, grazes
    PET_ACTION_STATE_STOP,
    PET_ACTION_STATE_EAT,
    PET_ACTION_STATE_FUN,
    PET_ACTION_STATE_PAIN,
    PET_ACTION_STATE_JUMPING_TO_FRUIT,
    PET_ACTION_STATE_LEVEL_UP_JUMP,
    PET_ACTION_STATE_RUN,
};

enum PetFace {
    PET_FACE_STATE_NORMAL,
    PET_FACE_STATE_HAPPY,
    PET_FACE_STATE_ANGRY,
    PET_FACE_STATE_PAIN,
    PET_FACE_STATE_FRIGHTEN,
};

// Care that a pet gets; one at a time, until NONE.
enum PetEffect {
    PET_EFFECT_ANIMATION_NONE,
    PET_EFFECT_ANIMATION_TOUCH,
    PET_EFFECT_ANIMATION_BATH,
    PET_EFFECT_ANIMATION_JJUJJU,
    PET_EFFECT_ANIMATION_HARVEST,
    PET_EFFECT_ANIMATION_HEAL,
    PET_EFFECT_ANIMATION_SELL,
    PET_EFFECT_ANIMATION_KICK,
};

// Status effects around a pet; each is toggled independently.
enum PetStateEffect {
    PET_STATE_EFFECT_ANIMATION_FLY,   // dirty
    PET_STATE_EFFECT_ANIMATION_LIKE,  // likes its meal
    PET_STATE_EFFECT_ANIMATION_DDAM,  // a visitor
    PET_STATE_EFFECT_ANIMATION_ANGRY, // the farm is too full
};

// The picture in a pet's wish balloon.
enum PetIcon {
    PET_EFFECT_ICON_NONE, // no balloon
    PET_EFFECT_ICON_ALERT,
    PET_EFFECT_ICON_BATH,
    PET_EFFECT_ICON_HARVEST,
    PET_EFFECT_ICON_HEAL,
    PET_EFFECT_ICON_HOME,
    PET_EFFECT_ICON_JJUJJU,
    PET_EFFECT_ICON_KICK,
    PET_EFFECT_ICON_QUEST, // the food it wishes for
    PET_EFFECT_ICON_TOUCH,
};

// --- Fields

enum FieldType : int { FIELD_GOLD = 0, FIELD_CANDY = 1 }; // any other number looks like FIELD_GOLD

enum PlantState {
    PLANT_STATE_EMPTY,
    PLANT_STATE_GROW_1,
    PLANT_STATE_GROW_2,
    PLANT_STATE_GROW_3,
    PLANT_STATE_BEARED, // ripe
    PLANT_STATE_WITHERED,
    PLANT_STATE_DONE, // eaten up
};

enum PlantEffect {
    PLANT_SLOT_EFFECT_ANIMATION_NONE,
    PLANT_SLOT_EFFECT_ANIMATION_MAGIC,
    PLANT_SLOT_EFFECT_ANIMATION_HARVEST,
    PLANT_SLOT_EFFECT_ANIMATION_CLEAN,
    PLANT_SLOT_EFFECT_ANIMATION_PLOW,
};

// --- Decorations

enum DecoAttribute {
    FARM_DECO_ATTRIBUTE_NONE,
    FARM_DECO_ATTRIBUTE_TILE,  // floor: everything else may stand on it
    FARM_DECO_ATTRIBUTE_FENCE, // joins its neighbours
};

enum DecoBuildState { DECO_BUILD_STATE_COMPLETE, DECO_BUILD_STATE_BUILDING };
enum DecoEffect { DECO_EFFECT_ANIMATION_NONE, DECO_EFFECT_ANIMATION_MAGIC };

// --- The map

// What kind of object a free area is sought for: each kind collides only with some others.
enum FarmPlaceType { FARM_PLACE_TYPE_SLOT, FARM_PLACE_TYPE_GENERAL, FARM_PLACE_TYPE_TILE };

enum DayPart {
    BACK_GROUND_MORNING,
    BACK_GROUND_DAY,
    BACK_GROUND_SUNSET,
    BACK_GROUND_NIGHT,
    BACK_GROUND_DAWN
};

}
