/*
 * Finds a button's lock entry in the environment data, asks LockConditions about its `lockBy`, and
 * sends the caller's notice while the lock holds.
 */
#include "game/model/player/UiLockInfoListProxy.h"

#include "common/records/types/Farm.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/LockConditions.h"

namespace game {

const common::UiLockInfo* UiLockInfoListProxy::getUiLockInfo(const common::Id& id) const {
    return use<EnvironmentData>().uiLockInfoList.find(id);
}

bool UiLockInfoListProxy::isLocked(const common::Id& id) const {
    const common::UiLockInfo* info = getUiLockInfo(id);
    return info && use<LockConditions>().isLock(info->lockBy);
}

void UiLockInfoListProxy::check(const common::Id& id, const Notice<common::UiLockInfo>& locked) const {
    // isLocked is true only if the entry exists, so the second lookup doesn't return null.
    if (isLocked(id)) send(locked, *getUiLockInfo(id));
}

}
