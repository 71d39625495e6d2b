#pragma once
#include "common/Record.h"
#include "common/records/Item.h"
#include "game/features/levels/UnlockItemList.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/Popup.h"

namespace game {

// Reveals the new level and what it unlocks. Its button starts the party, after which it closes by itself.
class LevelUpWindowMediator : public Popup<EffectStateProxy::Reservation> {
public:
    explicit LevelUpWindowMediator(Game& game);

    // What the latest level-up paid. At the party it flies from the sheep to the counters.
    std::vector<common::ItemRecord> levelUpUpdateItems;

    bool okButtonFlag() const; // the confirm button would start the party
    void onLvUpPopCloseBtn();

private:
    // The latest level that was reached on this device, until the player has read what it unlocks. It is
    // saved, as the game may end before.
    struct Due {
        common::Id userId;
        int level = 0;
        template <class R>
        static constexpr common::Member MEMBERS[] = {common::member<&R::userId>("userId"),
                                                     common::member<&R::level>("level")};
    };

    void remember(int level);
    void celebrateLost();
    void onOpen() override;
    void showLevel();
    void showUnlockItems();
    void levelUpUnlockEffect();
    void levelUpUnlockEffectEnd();

    UnlockItemList unlockItemList_{game()};
    Due due_;
};

}
