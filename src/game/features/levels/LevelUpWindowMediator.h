#pragma once
#include "game/features/levels/LevelUp.h"
#include "game/features/levels/UnlockItemList.h"
#include "game/ui/Popup.h"

namespace game {

// Reveals the new level and what it unlocks. Its button starts the party, after which it closes by itself.
class LevelUpWindowMediator : public Popup<LevelUp> {
public:
    explicit LevelUpWindowMediator(Game& game);

private:
    void onOpen() override;
    void showLevel();
    void showUnlockItems();
    void reveal();
    void showWindow();
    void onLvUpPopCloseBtn();

    std::vector<LockConditions::UnlockItem> presents_; // what the window shows
    UnlockItemList unlockItemList_{game()};
};

}
