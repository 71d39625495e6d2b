#pragma once
#include "common/records/Item.h"
#include "game/features/pets/PetCard.h"
#include "game/ui/ListView.h"
#include "game/ui/Window.h"

namespace game {

// Opens the card of the selected pet, where the player can grant its wish, feed it, or page to the next pet.
class PetStateInfoPopupMediator : public Window {
public:
    explicit PetStateInfoPopupMediator(Game& game);

private:
    void onTouchedBackGround();
    void onTouchOwnerPetDoBtn();
    void onTouchPassEatBtn();

    const PetInstanceInfo* selectedPet() const;
    void show();
    std::shared_ptr<Layout> makeLayout() override { return std::make_shared<PetCard>(game()); }
    PetCard& card() const { return static_cast<PetCard&>(layout()); }
    void onClose() override;
    void refresh();
    void showArrows();
    void offerFood(const PetInstanceInfo& pet);
    void throwToSheep(const common::Id& itemTypeId, const engine::Node& from);

    ListView<common::ItemRecord> food_;
};

}
