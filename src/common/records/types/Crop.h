/*
 * Describes a kind of crop as plain data: its timings, its harvest, its prices and what locks it.
 * The row types come from Rows.h, and MEMBERS gives each field its name in the data.
 */
#pragma once
#include "common/records/types/Rows.h"

namespace common {

// A crop that fields bear.
struct CropType {
    Id id;
    std::string name, description;
    int growDuration = 0, freshDuration = 0, helpedFreshDuration = 0, eatDuration = 0,
        woolTimeAdd = 0; // seconds
    DropItem dropItem;
    std::vector<PriceRow> buyPrice;
    std::vector<UnlockPriceRow> unlockPrice;
    // Conditions to meet first, none if empty; unlockPrice is the cost of getting past them early.
    std::optional<LockBy> lockBy;
    bool opened = false;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::growDuration>("growDuration"),
        member<&R::freshDuration>("freshDuration"),
        member<&R::helpedFreshDuration>("helpedFreshDuration"),
        member<&R::eatDuration>("eatDuration"),
        member<&R::woolTimeAdd>("woolTimeAdd"),
        member<&R::dropItem>("dropItem"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
    };
};

}
