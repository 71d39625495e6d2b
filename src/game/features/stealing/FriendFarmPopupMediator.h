#pragma once
#include "game/model/pets/PetInstanceInfo.h"
#include "game/ui/Window.h"

namespace game {

// Shows the popup of another player's farm: the crop that might be stolen, the player's hungry sheep, or why
// something can't be done there.
class FriendFarmPopupMediator : public Window {
public:
    // The player has chosen this sheep from the list.
    static constexpr Notice<Lanholm::PetKey> PET_CHOSEN{"FriendFarmPopupMediator/petChosen"};

    explicit FriendFarmPopupMediator(Game& game);

private:
    void onOpen() override;
    void onRefresh() override;
    void showCrop(const common::Id& fieldId) const;
    void openPetList() const;
    void showPage() const;
    void showSlot(int slot, const PetRecord* pet) const;
    void addWishAndStars(engine::Node& area, const PetRecord& pet) const;
};

}
