#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "game/model/pets/PetInstanceInfo.h"

#include <set>

namespace game {

// Draws the pets of the current farm: growth stage, activity, mood, name and wish.
class CurrentPetListMediator : public Module {
public:
    explicit CurrentPetListMediator(Game& game);

    void updatePet(const Lanholm::PetKey& key) const;
    void updateAllCurrentPet() const;
    // While a pet eats an item that was thrown to it, a redraw doesn't let it wander off.
    void setEatNow(const Lanholm::PetKey& key, bool on);
    bool isEatingNow(const Lanholm::PetKey& key) const { return eatNow_.contains(key); }
    // A lamb that has grown up is still drawn as a lamb until its cut scene.
    void setGrowingUp(const Lanholm::PetKey& key, bool on);

    void removeHelpFriendThumb(const Lanholm::PetKey& key) const; // until the pet is redrawn
    // Hangs the picture of the thief's owner over the thief for a few seconds.
    void addStealFriendThumb(const PetRecord& thief) const;

private:
    void onAllPetUpdate();
    void onOuterTileToggled() { updateAllCurrentPet(); }
    void onPetUpdate(const std::vector<Lanholm::PetKey>& changed);
    void onPetRemove(const std::vector<PetRecord>& gone);
    void onInputModeUpdate() const;
    void updateSheepNameLabelOpacity() const;
    void onCheckPopulation();

    Lanholm::PetGrowState growStateOf(const PetInstanceInfo& pet) const;
    void showGrowth(const PetInstanceInfo& pet) const;
    void showAction(const PetInstanceInfo& pet) const;
    void showMeal(const PetInstanceInfo& pet) const;
    void showMood(const PetInstanceInfo& pet) const;
    void showDirt(const PetInstanceInfo& pet) const;
    void showName(const PetInstanceInfo& pet) const;
    std::string visitorName(const PetRecord& pet) const;
    void addHelpFriendThumb(const PetInstanceInfo& pet) const;
    void attachFriendThumbReciever() const;
    // Hangs a user's picture over a pet, in place of its wish. Null if such a picture hangs there already.
    engine::NodePtr hangFriendThumb(const Lanholm::PetKey& key, const common::Id& userId) const;
    void showOrHideFriendThumb(const Lanholm::PetKey& key) const;
    void showWish(const PetInstanceInfo& pet) const;
    void showPetNameLabelAndIconHint();
    bool isVisible(const PetInstanceInfo& pet) const;

    bool isCrowded_ = false; // more pets than the houses' capacity
    std::set<Lanholm::PetKey> eatNow_, growingUp_;
    std::weak_ptr<engine::Node> hint_;
};

}
