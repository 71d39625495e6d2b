#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "game/model/PetInstanceInfo.h"

namespace game {

// Draws the pets of the current farm: growth stage, activity, mood, name and wish.
class CurrentPetListMediator : public Module {
public:
    explicit CurrentPetListMediator(Game& game);

    void updatePet(const Lanholm::PetKey& key) const;
    void updateAllCurrentPet() const;

private:
    void onAllPetUpdate();
    void onPetUpdate(const std::vector<Lanholm::PetKey>& changed);
    void onPetRemove(const std::vector<PetRecord>& gone);
    void onInputModeUpdate() const;
    void onZoom();
    void onCheckPopulation();

    void showGrowth(const PetInstanceInfo& pet) const;
    void showAction(const PetInstanceInfo& pet) const;
    void showMood(const PetInstanceInfo& pet) const;
    void showName(const PetInstanceInfo& pet) const;
    void showWish(const PetInstanceInfo& pet) const;
    void showHint();
    bool isVisible(const PetInstanceInfo& pet) const;

    bool isCrowded_ = false; // more pets than the houses' capacity
    std::weak_ptr<engine::Node> hint_;
};

}
