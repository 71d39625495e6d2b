#pragma once
#include "game/features/levels/LevelUp.h"
#include "game/model/LockConditions.h"
#include "game/ui/Popup.h"

namespace game {

struct UiEvent;

// Reveals the new level and what it unlocks. Its button starts the party, after which it closes by itself.
class LevelUpWindowMediator : public Popup<LevelUp> {
public:
    explicit LevelUpWindowMediator(Game& game);

private:
    void onOpen() override;
    void showLevel();
    void showUnlockItems(const UiEvent& event);
    void makeLevelUpListSlot(const UiEvent& event);
    void reveal();
    void showWindow();
    void onLvUpPopCloseBtn();

    std::vector<LockConditions::UnlockItem> presents_; // what the window shows
};

}
