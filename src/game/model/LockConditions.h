#pragma once
#include "common/StaticRecords.h"
#include "game/lib/Module.h"

namespace game {

// The game opens step by step: what is still closed to this player, and what would open it.
class LockConditions : public Module {
public:
    using Module::Module;

    bool isLock(const std::optional<common::LockBy>& lock) const;
    // What is still missing, a line each.
    std::string lockText(const std::optional<common::LockBy>& lock) const;

    // Something that a level opens.
    struct UnlockItem {
        const char* unlockType; // "newSlot", "plant", "expand", "pet" or "deco"
        common::Id id;          // of the type; the farm's new size for "expand"
        std::string name;
    };
    std::vector<UnlockItem> getUnlockItemListByLv(int level) const;
};

}
