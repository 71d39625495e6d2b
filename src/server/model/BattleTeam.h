#pragma once
#include "common/records/CharmBattle.h"
#include "common/splitIds.h"
#include "server/core/Call.h"

namespace server {

template <> struct Shelf<common::OwnerCharmBattleInfo> {
    static constexpr std::string_view KIND = "charmBattle";
    static Id key(const common::OwnerCharmBattleInfo&) { return {}; }
};

// Whether the player's pet holds one of the battle slots.
inline bool isInBattleTeam(Call& call, const Id& petId) {
    const auto record = call.storage.find<common::OwnerCharmBattleInfo>(call.player);
    const std::vector<Id> team = common::splitIds(record ? record->petList.value_or("") : "");
    return std::ranges::find(team, petId) != team.end();
}

}
