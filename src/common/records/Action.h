#pragma once
#include "common/Record.h"

namespace common {

// How often a player has done something that quests and locks count.
struct ActionRecord {
    Id actionId;
    int num = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::actionId>("actionId"),
        member<&R::num>("num"),
    };
};

}
