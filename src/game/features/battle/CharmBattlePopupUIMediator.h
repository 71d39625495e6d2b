#pragma once
#include "common/records/Pet.h"
#include "common/records/types/Pet.h"
#include "game/features/battle/CharmBattleTypeProxy.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

// Which of the main panel's popups is meant.
struct CharmPopup {
    enum State {
        STATE_CHARMTRAININGPOPUP,
        STATE_CHARMBATTLEREWARDPOPUP,
        STATE_CHARMBATTLETIPPOPUP,
        STATE_TODAYCHARMPETPOPUP,
        STATE_SELECTPETPOPUP,
    };
    State state = STATE_CHARMBATTLETIPPOPUP;
    std::optional<int> petSlotNum = {}; // the battle slot to train or to fill
};

// Draws the popups of the main panel: training, rewards, tips, today's charm pets and the pet picker.
class CharmBattlePopupUIMediator : public Popup<CharmPopup> {
public:
    explicit CharmBattlePopupUIMediator(Game& game);

    // The battle slot to fill or to train. It outlives an opening: while the player chooses their first team,
    // the picker opens anew for each slot.
    int selectPetSlotNum = 1;

    void onOpenCharmBattlePopup(const CharmPopup& popup) { show(popup); }
    void update();
    // The rising "+1 Level".
    void levelUpEffect(int levels) const;
    // Null unless a training is open.
    const common::PetRecord* trainingPetInfo() const;

private:
    void onOpen() override;
    void onRefresh() override { update(); }

    void drawTraining() const;
    void drawNextTraining(int level, const common::CharmPoint& charm) const;
    void drawRewards();
    void drawTodayCharmPets() const;
    void drawPicker();
    void drawCell(int cell, const common::PetRecord* pet) const;

    int currentPetListPage = 0;
    ListView<CharmBattleTypeProxy::RankingTier> rewards_;
};

}
