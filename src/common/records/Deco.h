#pragma once
#include "common/Record.h"

namespace common {

// Whether a building is still under construction.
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
    int passCreatedAt = 0, passStateUpdatedAt = 0, passTouchedAt = 0; // seconds since each of these events
    std::string stateUpdatedAt, createdAt;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::decoId>("decoId"),
        member<&R::decoTypeId>("decoTypeId"),
        member<&R::userId>("userId"),
        member<&R::farmId>("farmId"),
        member<&R::x>("x"),
        member<&R::y>("y"),
        member<&R::direction>("direction"),
        member<&R::state>("state"),
        member<&R::inInventory>("inInventory"),
        member<&R::sold>("sold"),
        member<&R::passCreatedAt>("passCreatedAt"),
        member<&R::passStateUpdatedAt>("passStateUpdatedAt"),
        member<&R::passTouchedAt>("passTouchedAt"),
        member<&R::stateUpdatedAt>("stateUpdatedAt"),
        member<&R::createdAt>("createdAt"),
    };
};

}
