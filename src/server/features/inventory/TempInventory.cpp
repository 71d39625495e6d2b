/*
 * Keeps one count per player and decoration type, raised by setAside and lowered by takeSetAside,
 * while the expiry is a single field of the user record shared by the types.
 */
#include "server/features/inventory/TempInventory.h"

#include "common/Saturate.h"

namespace server {

using common::TempInventoryRecord;

namespace {

constexpr int KEPT_SECONDS = 7 * 24 * 3600;

TempInventoryRecord entryOf(Call& call, const Id& decoTypeId) {
    return call.storage.find<TempInventoryRecord>(call.player, decoTypeId)
        .value_or(TempInventoryRecord{decoTypeId});
}

}

void setAside(Call& call, const Id& decoTypeId, int num) {
    if (num < 1) return;
    TempInventoryRecord entry = entryOf(call, decoTypeId);
    entry.num = common::saturatedSum(entry.num, num);
    call.save(entry);

    common::UserRecord user = call.user(call.player);
    user.remainTempInvenExpireTime = KEPT_SECONDS;
    call.save(user);
}

void takeSetAside(Call& call, const Id& decoTypeId, int num) {
    TempInventoryRecord entry = entryOf(call, decoTypeId);
    // With 5 waiting, taking 0 or 6 is refused before anything changes, and taking 5 removes the
    // record.
    if (num < 1 || num > entry.num) throw Refusal{common::NOT_ENOUGH_ITEM};
    entry.num -= num;
    if (entry.num > 0)
        call.save(entry);
    else
        call.remove(entry);
}

}
