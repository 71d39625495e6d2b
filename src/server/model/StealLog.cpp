/*
 * Keeps a log of thieving pets under the owner of the farm they visit. logTheft opens a row when a
 * pet starts on a field, and logOutcome later finds that row again and sets one flag in it.
 */
#include "server/model/StealLog.h"

#include <algorithm>

namespace server {

using namespace common;

static constexpr std::size_t MOST_ROWS = 100;

std::vector<StealCropLogInfo> stealLogOf(Call& call, const Id& owner) {
    auto rows = call.storage.all<StealCropLogInfo>(owner);
    // Encrypts the loaded rows for the answer and saves nothing, so storage keeps the plain
    // picture address.
    for (StealCropLogInfo& row : rows) row.thumbnailURL = call.world.fieldCipher.encrypt(row.thumbnailURL);
    return rows;
}

void logTheft(Call& call, const PetRecord& pet, const FieldRecord& field) {
    const auto rows = call.storage.all<StealCropLogInfo>(field.userId);
    // Makes room before the new row is saved: at 100 rows the first goes, and the log stays at
    // 100.
    if (rows.size() >= MOST_ROWS) call.storage.remove(field.userId, rows.front());
    const UserRecord thief = call.user(pet.userId);
    call.storage.save(field.userId, StealCropLogInfo{.userId = field.userId,
                                                     .writerUserId = thief.userId,
                                                     .writerUserNick = thief.name,
                                                     .thumbnailURL = thief.thumbnailURL,
                                                     .petName = pet.name,
                                                     .cropId = field.cropTypeId,
                                                     .useItemId = field.useItemId,
                                                     .sec = call.now(),
                                                     .date = dateText(call.now()),
                                                     .logId = call.storage.nextId("stealLog"),
                                                     .petId = pet.petId});
}

void logOutcome(Call& call, const PetRecord& pet, bool StealCropLogInfo::* outcome) {
    auto rows = call.storage.all<StealCropLogInfo>(pet.currentUserId);
    // Searches from the end, because the same pet may have rows from earlier visits.
    const auto latest = std::find_if(rows.rbegin(), rows.rend(), [&](const StealCropLogInfo& row) {
        return row.writerUserId == pet.userId && row.petId == pet.petId;
    });
    // Without a row for this pet there is nothing to note.
    if (latest == rows.rend()) return;
    (*latest).*outcome = true;
    // The logId is unchanged, so this updates the row instead of adding one.
    call.storage.save(latest->userId, *latest);
}

}
