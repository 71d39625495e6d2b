#pragma once
#include "common/Record.h"
#include "common/Saturate.h"
#include "common/splitIds.h"

#include <algorithm>

namespace common {

// Not yet attacked; attacked; driven away or out of time; settled.
enum class MonsterState { WAIT, DOING, DONE, END };
inline constexpr std::string_view MONSTER_STATE_NAMES[] = {"wait", "doing", "done", "end"};
constexpr std::span<const std::string_view> namesOf(MonsterState) { return MONSTER_STATE_NAMES; }

// A wolf at the edge of a farm, which has at most one of each type.
struct MonsterInstanceInfo {
    static constexpr int FULL_HP = 3; // each friend's attack takes one
    static constexpr const char* NOBODY = "empty";

    Id userId, farmId, monsterType;
    int hp = FULL_HP;
    std::string helpFriends = NOBODY; // or the attackers' ids, joined by commas
    MonsterState state = MonsterState::WAIT;
    std::string startedAt, createdAt, finishedAt;
    int passCreatedAt = 0, passStartedAt = 0;
    int passFinishedAt = 0;           // seconds since the wolf's time was up; negative before
    std::optional<bool> isNewMonster; // at the first login that shows the wolf
    // Set only in what games offer each other (game/model/farm/FarmSocket.h), so that all who look at the
    // farm see the hit.
    std::optional<bool> isAttack;
    std::optional<int> weaponTypeId;

    bool isAtLarge() const { return state == MonsterState::WAIT || state == MonsterState::DOING; }
    int secondsLeft() const { return saturate(std::max(-static_cast<double>(passFinishedAt), 0.0)); }
    std::vector<Id> attackers() const { return splitIds(helpFriends == NOBODY ? "" : helpFriends); }
    bool wasHitBy(const Id& attacker) const { return std::ranges::count(attackers(), attacker) > 0; }

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::farmId>("farmId"),
        member<&R::monsterType>("monsterType"),
        member<&R::hp>("hp"),
        member<&R::helpFriends>("helpFriends"),
        member<&R::state>("state"),
        member<&R::startedAt>("startedAt"),
        member<&R::createdAt>("createdAt"),
        member<&R::finishedAt>("finishedAt"),
        member<&R::passCreatedAt>("passCreatedAt"),
        member<&R::passStartedAt>("passStartedAt"),
        member<&R::passFinishedAt>("passFinishedAt"),
        member<&R::isNewMonster>("isNewMonster"),
        member<&R::isAttack>("isAttack"),
        member<&R::weaponTypeId>("weaponTypeId"),
    };
};

inline void passTime(MonsterInstanceInfo& wolf, int seconds) {
    for (int* counter : {&wolf.passCreatedAt, &wolf.passStartedAt, &wolf.passFinishedAt})
        *counter = saturatedSum(*counter, seconds);
}

}
