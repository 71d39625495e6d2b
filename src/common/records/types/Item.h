/*
 * Describes items as plain data, together with the recipe and book pages that an item can carry.
 * One struct serves all kinds of item: flags and functionalType tell them apart, and fields that
 * do not concern a kind can keep their empty defaults. Prices, materials and lock conditions use
 * the shared row types, and MEMBERS gives the name of each field in the data.
 */
#pragma once
#include "common/records/types/Rows.h"

namespace common {

// One way to turn a breed into another.
struct RecipePage {
    Id src, dst;
    std::vector<PriceRow> cost;
    double probability = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::src>("src"),
        member<&R::dst>("dst"),
        member<&R::cost>("cost"),
        member<&R::probability>("probability"),
    };
};

// A page of the ancient book.
struct ShepherdPage {
    std::string script, eventScene;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::script>("script"),
        member<&R::eventScene>("eventScene"),
    };
};

// What a functional item is: a trap for thieves (honey or pepper) or a sticker. HONEY and HOT are held as
// seconds, which the game counts down; the others as pieces.
enum class FunctionalType { NONE, HONEY, HONEY_COUNT, HOT, HOT_COUNT, STICKER };
// Follows the order of the enumerators: HOT_COUNT has the value 4, and the entry at index 4 is
// "hotCount". A kind added in the middle of one list must go to the same place in the other.
inline constexpr std::string_view FUNCTIONAL_TYPE_NAMES[] = {"",    "honey",    "honeyCount",
                                                             "hot", "hotCount", "sticker"};
constexpr std::span<const std::string_view> namesOf(FunctionalType) { return FUNCTIONAL_TYPE_NAMES; }

struct EtcItemType {
    Id id;
    // type is free text, unlike functionalType, which has a fixed set of values with the names in
    // the table above.
    std::string name, description, type;
    bool sellOnShop = false;
    int nutritive = 0;         // above 0 a pet can eat it
    int inventoryCapacity = 0; // stack size; 0: needs no slot
    std::optional<std::string> shopNpcThumb, npcType;
    bool isCombination = false, isCraft = false, isFunctional = false;
    std::vector<RecipePage> codi;
    int craftDuration = 0;
    // TypeCount starts at 1, so a material without a count means one piece.
    std::vector<TypeCount> materials;
    std::optional<TypeCount> changeTo;
    FunctionalType functionalType = FunctionalType::NONE;
    std::vector<ShepherdPage> shepherd;
    std::vector<PriceRow> buyPrice, sellPrice;
    // Conditions about selling only, with a LockBy of their own; the item's lockBy below is a
    // separate matter.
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
        member<&R::sellOnShop>("sellOnShop"),
        member<&R::nutritive>("nutritive"),
        member<&R::inventoryCapacity>("inventoryCapacity"),
        member<&R::shopNpcThumb>("shopNpcThumb"),
        member<&R::npcType>("npcType"),
        member<&R::isCombination>("isCombination"),
        member<&R::isCraft>("isCraft"),
        member<&R::isFunctional>("isFunctional"),
        member<&R::codi>("codi"),
        member<&R::craftDuration>("craftDuration"),
        member<&R::materials>("materials"),
        member<&R::changeTo>("changeTo"),
        member<&R::functionalType>("functionalType"),
        member<&R::shepherd>("shepherd"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::sellPrice>("sellPrice"),
        member<&R::sellCheck>("sellCheck"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
    };
};

}
