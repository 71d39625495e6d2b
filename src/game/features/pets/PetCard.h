#pragma once
#include "game/model/PetInstanceInfo.h"
#include "game/ui/layout/Layout.h"

namespace common {
struct PetType;
}

namespace game {

// The info card of one of the player's sheep: name, stars, progress of growth, wool or meal, mood and wish.
class PetCard : public Layout {
public:
    explicit PetCard(Game& game);

    // Both leave the card as it is for an unknown breed.
    void updateOwnerPetUI(const PetRecord& pet);
    void showQualityUp(const PetRecord& pet); // only name and stars, and nothing to tap

private:
    struct Growth;
    struct Status;

    Growth growthOf(const PetRecord& pet, const common::PetType& type) const;
    Status statusOf(const PetRecord& pet, const Growth& growth) const;
    Status hungryStatus(const PetRecord& pet, const Growth& growth) const;
    std::string growingText(const PetRecord& pet, const Growth& growth) const;
    std::string readyText(const Growth& growth) const;
    void showNameAndStars(const PetRecord& pet, const common::PetType& type);
    void showStatus(const Status& status);
    void setPetWishIconAndBtn(const Status& status, const Growth& growth);

    Game& game_;
};

}
