#pragma once
#include "common/Record.h"

namespace common {

// Whether a building still needs its time.
enum class DecoState { COMPLETE, BUILDING };
inline constexpr std::string_view DECO_STATE_NAMES[] = {"complete", "building"};
constexpr std::span<const std::string_view> namesOf(DecoState) { return DECO_STATE_NAMES; }

// A decoration or a building of a farm.
struct DecoRecord {
    Id decoId = -1, decoTypeId, userId, farmId;
    int x = -1, y = -1; // -1: not on the map
    int direction = 0;  // 0 as drawn, else rotated
    DecoState state = DecoState::COMPLETE;
    bool inInventory = false, sold = false;
    int passCreatedAt = 0, passStateUpdatedAt = 0, passTouchedAt = 0; // seconds since
    std::string stateUpdatedAt, createdAt;

    static constexpr Member MEMBERS[] = {
        member<&DecoRecord::decoId>("decoId"),
        member<&DecoRecord::decoTypeId>("decoTypeId"),
        member<&DecoRecord::userId>("userId"),
        member<&DecoRecord::farmId>("farmId"),
        member<&DecoRecord::x>("x"),
        member<&DecoRecord::y>("y"),
        member<&DecoRecord::direction>("direction"),
        member<&DecoRecord::state>("state"),
        member<&DecoRecord::inInventory>("inInventory"),
        member<&DecoRecord::sold>("sold"),
        member<&DecoRecord::passCreatedAt>("passCreatedAt"),
        member<&DecoRecord::passStateUpdatedAt>("passStateUpdatedAt"),
        member<&DecoRecord::passTouchedAt>("passTouchedAt"),
        member<&DecoRecord::stateUpdatedAt>("stateUpdatedAt"),
        member<&DecoRecord::createdAt>("createdAt"),
    };
};

}
