#pragma once
#include "common/records/types/Farm.h"
#include "game/lib/Module.h"

namespace game {

// Which buttons stay locked until the player has come far enough. One that the data doesn't name is open.
class UiLockInfoListProxy : public Module {
public:
    // The right button of the field popup is locked: for a ripe field, and for a growing or withered one.
    static constexpr Notice<common::UiLockInfo> CHECK_HARVEST_BTN_LOCK{"harvestMagicBtnLock"};
    static constexpr Notice<common::UiLockInfo> CHECK_MAGIC_BTN_LOCK{"checkMagicBtnLock"};

    using Module::Module;

    const common::UiLockInfo* getUiLockInfo(const common::Id& id) const;
    bool isLocked(const common::Id& id) const;

    void CheckHarvestBtn() const { check("harvestBtn", CHECK_HARVEST_BTN_LOCK); }
    void CheckMagicToCropBtn() const { check("magicToCropBtn", CHECK_MAGIC_BTN_LOCK); }

private:
    void check(const common::Id& id, const Notice<common::UiLockInfo>& locked) const;
};

}
