#pragma once
#include "common/records/Item.h"
#include "common/records/Pet.h"

namespace common {

// A sheep that the wolf got at.
struct MonsterPenalty {
    PetRecord pet;
    double woolLoseRatio = 0; // the share of its wool that it lost, as a negative number

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::pet>("pet"), member<&R::woolLoseRatio>("woolLoseRatio")};
};

// How a wolf's raid has ended.
struct MonsterClearInfo {
    bool success = false;
    std::vector<ItemRecord> rewardItemList;
    std::vector<MonsterPenalty> penaltyList;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::success>("success"),
        member<&R::rewardItemList>("rewardItemList"),
        member<&R::penaltyList>("penaltyList"),
    };
};

}
