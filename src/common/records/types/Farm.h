/*
 * Describes the fixed data around farms: expansion steps, wolves, locked buttons, and the story's
 * characters and farms. A story farm holds a list of stages, and each stage is a picture of the
 * farm, built from the field, decoration, pet, request and monster records of the included
 * headers. LockBy conditions belong to a step, a button or a stage, not to the story farm as a
 * whole. Each struct names its fields in MEMBERS, which has to grow along with them.
 */
#pragma once
#include "common/records/Deco.h"
#include "common/records/Field.h"
#include "common/records/Monster.h"
#include "common/records/Pet.h"
#include "common/records/Request.h"
#include "common/records/types/Rows.h"

namespace common {

// One farm expansion step.
struct ExtendCost {
    int sizeTo = 0, house = 0, money = 0;
    std::vector<PriceRow> buyPrice;
    int shopOrder = 100;
    std::string description;
    // For an expansion the conditions stand in LockBy's level and farmSize, not in minLevel and
    // sizeMin.
    std::optional<LockBy> lockBy;

    // An expansion has no id, so the size that it leads to identifies it; two steps to the same
    // size would share a key.
    static constexpr auto KEY = &ExtendCost::sizeTo;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::sizeTo>("sizeTo"),       member<&R::house>("house"),
        member<&R::money>("money"),         member<&R::buyPrice>("buyPrice"),
        member<&R::shopOrder>("shopOrder"), member<&R::description>("description"),
        member<&R::lockBy>("lockBy"),
    };
};

// A kind of wolf.
struct MonsterType {
    Id id;
    std::string name;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
    };
};

// What becomes of a locked button: a tap shows a message, or the button is hidden.
enum class LockStyle { NONE, MESSAGE, HIDE };
// The position of a name is the enumerator's value, so both lists must keep the same order: HIDE
// is 2, and "hide" stands at index 2.
inline constexpr std::string_view LOCK_STYLE_NAMES[] = {"", "message", "hide"};
// The argument's value is ignored; its type alone picks the overload.
constexpr std::span<const std::string_view> namesOf(LockStyle) { return LOCK_STYLE_NAMES; }

// A button that unlocks later.
struct UiLockInfo {
    std::string id;
    std::optional<LockBy> lockBy;
    LockStyle lockStyle = LockStyle::NONE;
    std::string param;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::lockBy>("lockBy"),
        member<&R::lockStyle>("lockStyle"),
        member<&R::param>("param"),
    };
};

// A story character.
struct NpcInfo {
    Id id;
    std::string name, thumb;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::thumb>("thumb"),
    };
};

// A farm of the story at one stage.
struct NpcFarmState {
    Id id;
    // Each stage has its own conditions, apart from the opened flag of the whole farm.
    std::optional<LockBy> lockBy;
    std::string state;
    int farmType = 0, farmSize = 10;
    std::vector<FieldRecord> fields;
    std::vector<DecoRecord> decos;
    std::vector<PetRecord> pets;
    std::vector<RequestInfo> requests;
    std::vector<MonsterInstanceInfo> monsters;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::lockBy>("lockBy"),
        member<&R::state>("state"),
        member<&R::farmType>("farmType"),
        member<&R::farmSize>("farmSize"),
        member<&R::fields>("fields"),
        member<&R::decos>("decos"),
        member<&R::pets>("pets"),
        member<&R::requests>("requests"),
        member<&R::monsters>("monsters"),
    };
};

// A farm of the story, with all its stages.
struct NpcFarm {
    Id npcId, id;
    std::string name, thumb;
    int level = 1;
    bool opened = false;
    std::vector<NpcFarmState> farmStateList;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::npcId>("npcId"),
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::thumb>("thumb"),
        member<&R::level>("level"),
        member<&R::opened>("opened"),
        member<&R::farmStateList>("farmStateList"),
    };
};

}
