#pragma once
#include "common/Record.h"

namespace common {

// A row of a farm's steal log: one visit of another player's pet to one of its fields.
struct StealCropLogInfo {
    Id userId;       // the farm's owner
    Id writerUserId; // the pet's owner
    std::string writerUserNick, thumbnailURL, petName;
    Id cropId, useItemId; // what grew there, and the trap on it
    // How the visit ended: with a full belly, once the pet has gone home, or with a kick. Neither before.
    bool isSteal = false, isKick = false;
    std::int64_t sec = 0; // when it began, since 1970
    std::string date;
    Id logId, petId; // by which the server finds the row

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::writerUserId>("writerUserId"),
        member<&R::writerUserNick>("writerUserNick"),
        member<&R::thumbnailURL>("thumbnailURL"),
        member<&R::petName>("petName"),
        member<&R::cropId>("cropId"),
        member<&R::useItemId>("useItemId"),
        member<&R::isSteal>("isSteal"),
        member<&R::isKick>("isKick"),
        member<&R::sec>("sec"),
        member<&R::date>("date"),
        member<&R::logId>("logId"),
        member<&R::petId>("petId"),
    };
};

}
