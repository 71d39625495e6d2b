#pragma once
#include "common/records/Pet.h"
#include "game/features/battle/CharmBattlePopupUIMediator.h"

namespace game {

// Opens and closes the popups of the main panel, and does what they are for: choosing and training pets.
class CharmBattlePopupUIHandler : public Module {
public:
    explicit CharmBattlePopupUIHandler(Game& game);

    void onPetSelect(common::Id petId) const;

private:
    CharmBattlePopupUIMediator& popup() const { return use<CharmBattlePopupUIMediator>(); }

    template <CharmPopup::State STATE> void openPopup() { popup().onOpenCharmBattlePopup({STATE}); }
    template <int SLOT> void openTraining();
    void closePopup();
    void saveAndClosePopup() const;
    void backToPanel() const;

    void startTraining();
    void onTrained(const Answer& answer) const;
    void offerCandyTraining(int level) const;
    void trainWithCandy(int price) const;
};

}
