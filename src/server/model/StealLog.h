#pragma once
#include "common/records/StealLog.h"
#include "server/core/Call.h"

namespace server {

template <> struct Shelf<common::StealCropLogInfo> {
    static constexpr std::string_view KIND = "stealLog";
    static Id key(const common::StealCropLogInfo& row) { return row.logId; }
};

// The last hundred visits of thieves to a farm, oldest first, with pictures encrypted as answers carry them.
std::vector<common::StealCropLogInfo> stealLogOf(Call& call, const Id& owner);

// Opens a row for the pet that begins to eat from this field.
void logTheft(Call& call, const common::PetRecord& pet, const common::FieldRecord& field);

// Notes how the pet's visit ends: `&StealCropLogInfo::isKick` or `isSteal`. Must come before the pet is sent
// home, as the row is found by the farm on which it stands.
void logOutcome(Call& call, const common::PetRecord& pet, bool common::StealCropLogInfo::* outcome);

}
