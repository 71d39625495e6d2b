#pragma once
#include "common/records/types/Rows.h"

namespace common {

// What a decoration is, and the tab of the shop that offers it. NEW is only a tab, and OTHER has none.
enum class ItemCategory {
    OTHER,
    NEW,
    DECORATION,
    HOUSE,
    PLAYTHING,
    TILE,
    FENCE,
    TREE,
    FLOWER,
    EXTERIOR,
    WOLF,
    SHEEPART,
    CONTEST
};
inline constexpr std::string_view ITEM_CATEGORY_NAMES[] = {
    "",     "new",    "decoration", "house", "plaything", "tile",   "fence",
    "tree", "flower", "extrior",    "wolf",  "sheepart",  "contest"};
constexpr std::span<const std::string_view> namesOf(ItemCategory) { return ITEM_CATEGORY_NAMES; }

// A decoration or a building.
struct DecoType {
    Id id;
    std::string name, description;
    ItemCategory type = ItemCategory::OTHER;
    int sizeX = 1, sizeY = 1; // tiles
    int buildingDuration = 0; // seconds
    int population = 0;       // pet capacity, or the positions that a wolf statue guards
    std::optional<int> touchTerm;
    int inventoryCapacity = 0;
    std::optional<std::string> nvl;
    bool isNew = false;
    std::optional<Id> decoId; // the item whose holder may build it while it is locked
    std::vector<PriceRow> buyPrice, sellPrice;
    std::optional<SellCheck> sellCheck;
    std::vector<UnlockPriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    int shopOrder = 100;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::type>("type"),
        member<&R::sizeX>("sizeX"),
        member<&R::sizeY>("sizeY"),
        member<&R::buildingDuration>("buildingDuration"),
        member<&R::population>("population"),
        member<&R::touchTerm>("touchTerm"),
        member<&R::inventoryCapacity>("inventoryCapacity"),
        member<&R::nvl>("nvl"),
        member<&R::isNew>("isNew"),
        member<&R::decoId>("decoId"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::sellPrice>("sellPrice"),
        member<&R::sellCheck>("sellCheck"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
    };
};

// A tab of the decoration shop.
struct DecoTypicalType {
    ItemCategory type = ItemCategory::OTHER;
    std::string name;
    Id decoTypeId;
    bool opened = false;
    int shopOrder = 100;
    std::optional<LockBy> lockBy;

    Id key() const { return nameOf(type); }
    static constexpr auto KEY = &DecoTypicalType::key;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::type>("type"),
        member<&R::name>("name"),
        member<&R::decoTypeId>("decoTypeId"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
        member<&R::lockBy>("lockBy"),
    };
};

}
