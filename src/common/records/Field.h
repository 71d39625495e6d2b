#pragma once
#include "common/Record.h"

namespace common {

// The growth state of a field.
enum class FieldState { READY, GROW, BEARED, WITHERED, INTERRUPTED, DONE };
inline constexpr std::string_view FIELD_STATE_NAMES[] = {"ready",    "growing",    "beared",
                                                         "withered", "interupted", "done"};
constexpr std::span<const std::string_view> namesOf(FieldState) { return FIELD_STATE_NAMES; }

// The currency that a field was bought with.
enum FieldType : int { FIELD_TYPE_GOLD, FIELD_TYPE_CASH };

// A plot of a farm that bears crops.
struct FieldRecord {
    Id userId, farmId, fieldId = -1;
    int x = 0, y = 0;
    FieldState state = FieldState::READY;
    Id cropTypeId = -1; // -1: none
    int fieldTypeId = FIELD_TYPE_GOLD;
    Id attachedUserId = -1, attachedFarmId = -1, attachedPetId = -1; // the pet that eats here
    Id useItemId;                                                    // a trap against thieves
    int passUpdatedAt = 0;                                           // seconds in this state
    Id helpFriendUserId = -1;                                        // who revived the crop

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::farmId>("farmId"),
        member<&R::fieldId>("fieldId"),
        member<&R::x>("x"),
        member<&R::y>("y"),
        member<&R::state>("state"),
        member<&R::cropTypeId>("cropTypeId"),
        member<&R::fieldTypeId>("fieldTypeId"),
        member<&R::attachedUserId>("attachedUserId"),
        member<&R::attachedFarmId>("attachedFarmId"),
        member<&R::attachedPetId>("attachedPetId"),
        member<&R::useItemId>("useItemId"),
        member<&R::passUpdatedAt>("passUpdatedAt"),
        member<&R::helpFriendUserId>("helpFriendUserId"),
    };
};

}
