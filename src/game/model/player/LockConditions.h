#pragma once
#include "common/records/types/Rows.h"
#include "game/lib/Module.h"

namespace common {
class Progress;
}

namespace game {

// Evaluates lock conditions for this player: what is still locked, and what would unlock it.
class LockConditions : public Module {
public:
    using Module::Module;

    bool isLock(const std::optional<common::LockBy>& lock) const;
    std::unique_ptr<common::Progress> progress() const; // what the conditions are held against
    // The unmet conditions, one per line.
    std::string lockText(const std::optional<common::LockBy>& lock) const;

    // Whether the player has ever held the item that unlocks something; always true for the kind
    // NO_ITEM_NEEDED.
    static constexpr int NO_ITEM_NEEDED = -1, UNLOCK_DECO = 9;
    bool haveUnlockItem(int kind, const common::Id& itemTypeId) const;

    // Something that a level unlocks.
    struct UnlockItem {
        const char* unlockType; // "newSlot", "plant", "expand", "pet" or "deco"
        common::Id id;          // of the type; the farm's new size for "expand"
        std::string name;
    };
    std::vector<UnlockItem> getUnlockItemListByLv(int level) const;
};

}
