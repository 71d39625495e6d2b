#pragma once
#include "game/model/player/LockConditions.h"
#include "game/ui/ListView.h"

namespace game {

// The row of squares in the level-up window that shows what the new level brings.
class UnlockItemList {
public:
    using Item = LockConditions::UnlockItem;

    explicit UnlockItemList(Game& game);

    void show(const Layout& window, const std::vector<Item>& items);

private:
    ListView<Item> list_;
};

}
