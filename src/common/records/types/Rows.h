#pragma once
#include "common/Record.h"

namespace common {

// What a row of a price, a reward or a goal counts. Unknown words of the data stand for nothing.
enum class Attr { UNKNOWN, ITEM, DECO, PET, PLANT, ACTION, EXTEND, SCORE, CHARGE };
inline constexpr std::string_view ATTR_NAMES[] = {"",       "item",   "deco",  "pet",   "plant",
                                                  "action", "extend", "score", "charge"};
constexpr std::span<const std::string_view> namesOf(Attr) { return ATTR_NAMES; }

// One row of a price or a reward: an amount of an item, a decoration or a pet.
struct PriceRow {
    Attr attr = Attr::ITEM;
    Id id;
    int amount = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::attr>("attr"),
        member<&R::id>("id"),
        member<&R::amount>("amount"),
    };
};

// A row of the price for unlocking something early. It may be spelled in two ways.
struct UnlockPriceRow {
    Attr attr = Attr::ITEM;
    Id id;
    int amount = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::attr>("attr"),     member<&R::id>("id"),      member<&R::amount>("amount"),
        member<&R::id>("itemTypeId"), member<&R::amount>("num"),
    };
};

// An item, and how many of it a harvest or a reward brings.
struct DropRow {
    Id itemId;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::itemId>("itemId"),
        member<&R::num>("num"),
    };
};

// What the harvest of a crop or of a sheep's wool brings.
struct DropItem {
    std::vector<DropRow> harvest;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::harvest>("harvest"),
    };
};

// A type and a count, 1 by default.
struct TypeCount {
    Id id;
    int num = 1;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::num>("num"),
    };
};

// An action and how often it must be done; no requirement without a count.
struct ActionCount {
    Id id;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::num>("num"),
    };
};

// Unlock conditions; every member that is present must be met.
struct LockBy {
    std::optional<int> maxLevel, minLevel, sizeMin, sizeMax;
    std::optional<int> petNumMin, petNumMax, babyPetNumMin, babyPetNumMax, friendNumMin, friendNumMax;
    std::optional<std::string> cashField; // a text that is shown with the conditions, but locks nothing
    std::vector<Id> questDone, questDoing;
    std::vector<TypeCount> petHave, itemHave, decoPlaced;
    std::vector<ActionCount> action;
    std::optional<int> level, farmSize; // farm expansions have these instead of minLevel and sizeMin

    static constexpr bool STRICT = true; // a plain text in place of a record locks nothing

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::maxLevel>("maxLevel"),
        member<&R::minLevel>("minLevel"),
        member<&R::sizeMin>("sizeMin"),
        member<&R::sizeMax>("sizeMax"),
        member<&R::petNumMin>("petNumMin"),
        member<&R::petNumMax>("petNumMax"),
        member<&R::babyPetNumMin>("babyPetNumMin"),
        member<&R::babyPetNumMax>("babyPetNumMax"),
        member<&R::friendNumMin>("friendNumMin"),
        member<&R::friendNumMax>("friendNumMax"),
        member<&R::cashField>("cashField"),
        member<&R::questDone>("questDone"),
        member<&R::questDoing>("questDoing"),
        member<&R::petHave>("petHave"),
        member<&R::itemHave>("itemHave"),
        member<&R::decoPlaced>("decoPlaced"),
        member<&R::action>("action"),
        member<&R::level>("level"),
        member<&R::farmSize>("farmSize"),
    };
};

// When something must not be sold.
struct SellCheck {
    std::optional<LockBy> lockBy;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::lockBy>("lockBy"),
    };
};

}
