/*
 * Describes breeds of sheep and the families they belong to, as plain data. A breed names its
 * family in classId, and a family names a representative breed in typicalShape. A breed also
 * carries its care intervals, wool yield, prices, lock conditions and battle charm. MEMBERS ties
 * each field to its name in the data, which differs from the field's own where that name is a C++
 * keyword.
 */
#pragma once
#include "common/records/types/Rows.h"

namespace common {

// One of a breed's three charms: the points that it starts with, and those that a level adds.
struct CharmValue {
    // With 10 to start and 3 a level, two added levels make 10 + 2 * 3 = 16. The data calls the
    // first one "default", a word that C++ reserves.
    int defaultPoint = 0, upPoint = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::defaultPoint>("default"),
        member<&R::upPoint>("upPoint"),
    };
};

// A breed's charm in battle.
struct CharmPoint {
    std::string main;
    CharmValue cute, grace, chic;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::main>("main"),
        member<&R::cute>("cute"),
        member<&R::grace>("grace"),
        member<&R::chic>("chic"),
    };
};

// A breed of sheep.
struct PetType {
    Id id, classId;
    std::string name, description;
    int rareness = 1, maxQuality = 1, maxGrowPoint = 1;
    int babyFeedInterval = 0, bathInterval = 0, touchInterval = 0, totalWoolGrowingTime = 0; // seconds
    std::vector<PriceRow> totalWoolPrice;
    int exp = 0;
    DropItem dropItem;
    // A list that may be empty, so check before taking the first entry.
    std::vector<CharmPoint> charmPoint;
    std::string charmSkill;
    bool diary = false, useTicket = false;
    // Empty is distinct from a level of 0.
    std::optional<int> tradeLevel;
    int cost = 0, billPrice = 0;
    std::vector<PriceRow> buyPrice, sellPrice;
    std::optional<SellCheck> sellCheck;
    std::vector<UnlockPriceRow> unlockPrice;
    std::optional<LockBy> lockBy;
    bool opened = false;
    int shopOrder = 100;

    // Reads the first row's amount alone; its attr, its id and later rows play no part, so rows of
    // 120 and 5 give 120. The test for an empty list comes first because front() on an empty
    // vector is undefined.
    int woolPrice() const { return totalWoolPrice.empty() ? 0 : totalWoolPrice.front().amount; } // gold

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::classId>("class"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::rareness>("rareness"),
        member<&R::maxQuality>("maxQuality"),
        member<&R::maxGrowPoint>("maxGrowPoint"),
        member<&R::babyFeedInterval>("babyFeedInterval"),
        member<&R::bathInterval>("bathInterval"),
        member<&R::touchInterval>("touchInterval"),
        member<&R::totalWoolGrowingTime>("totalWoolGrowingTime"),
        member<&R::totalWoolPrice>("totalWoolPrice"),
        member<&R::exp>("exp"),
        member<&R::dropItem>("dropItem"),
        member<&R::charmPoint>("charmPoint"),
        member<&R::charmSkill>("charmSkill"),
        member<&R::diary>("diary"),
        member<&R::useTicket>("useTicket"),
        member<&R::tradeLevel>("tradeLevel"),
        member<&R::cost>("cost"),
        member<&R::billPrice>("billPrice"),
        member<&R::buyPrice>("buyPrice"),
        member<&R::sellPrice>("sellPrice"),
        member<&R::sellCheck>("sellCheck"),
        member<&R::unlockPrice>("unlockPrice"),
        member<&R::lockBy>("lockBy"),
        member<&R::opened>("opened"),
        member<&R::shopOrder>("shopOrder"),
    };
};

// A family of breeds.
struct PetClassType {
    Id id;
    std::string type, name, description;
    // Two independent pairs of a switch and an order number: opened with shopOrder, and
    // diaryOpened with diaryOrder.
    bool opened = false, diaryOpened = false;
    int shopOrder = 100, diaryOrder = 0;
    Id typicalShape; // the representative breed
    std::optional<LockBy> lockBy;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::type>("class"),
        member<&R::name>("name"),
        member<&R::description>("description"),
        member<&R::opened>("opened"),
        member<&R::diaryOpened>("diaryOpened"),
        member<&R::shopOrder>("shopOrder"),
        member<&R::diaryOrder>("diaryOrder"),
        member<&R::typicalShape>("typicalShape"),
        member<&R::lockBy>("lockBy"),
    };
};

}
