#pragma once
#include "common/Record.h"

namespace common {

// Somebody who has helped on a farm, or whose pet stands there.
struct GuestInfo {
    Id userId;
    std::string name, thumbnailURL; // encrypted in transit

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::name>("name"),
        member<&R::thumbnailURL>("thumbnailURL"),
    };
};

}
