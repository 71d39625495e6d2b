#pragma once
#include "common/records/Item.h"
#include "game/features/pets/PetCard.h"
#include "game/lib/Module.h"

namespace game {

struct UiEvent;

// Opens the card of the pet that the player has selected. From there they give it what it wishes for, throw a
// hungry sheep some food, or go on to the next pet.
class PetStateInfoPopupMediator : public Module {
public:
    explicit PetStateInfoPopupMediator(Game& game);

private:
    void onTouchedBackGround();
    void onTouchNextPetListBtn();
    void onTouchPrevPetBtn();
    void onTouchOwnerPetDoBtn();
    void onTouchPassEatBtn();
    void makeItemSlot(const UiEvent& event);
    void onSelectItem(const UiEvent& event);

    const PetInstanceInfo* selectedPet() const;
    void show();
    void hide();
    void refresh();
    void turnPage(int way);
    void offerFood(const PetInstanceInfo& pet);
    void throwToSheep(const common::Id& itemTypeId, const engine::Node& from);

    PetCard card_;
    std::vector<common::ItemRecord> food_; // by slot
};

}
