#pragma once
#include "common/records/Item.h"
#include "game/features/levels/UnlockItemList.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/Popup.h"

namespace game {

// Reveals the new level and what it unlocks. Its button starts the party, after which it closes by itself.
class LevelUpWindowMediator : public Popup<EffectStateProxy::Reservation> {
public:
    explicit LevelUpWindowMediator(Game& game);

    // What the latest level-up paid; the next party lets it fly.
    std::vector<common::ItemRecord> levelUpUpdateItems;

    bool okButtonFlag() const; // the confirm button would start the party
    void onLvUpPopCloseBtn();

private:
    void onOpen() override;
    void showLevel();
    void showUnlockItems();
    void levelUpUnlockEffect();
    void levelUpUnlockEffectEnd();

    UnlockItemList unlockItemList_{game()};
};

}
