#pragma once
#include "common/records/types/Pet.h"
#include "game/model/pets/PetInstanceInfo.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The info card of a sheep. Of the player's own it shows name, stars, progress of growth, wool or meal, mood
// and wish; of a visitor, how to get rid of it.
class PetCard : public Layout {
public:
    static constexpr const char* POPUP_STATE_OwnerPetInfo = "ownerPetInfo";
    static constexpr const char* POPUP_STATE_OwnerStealPetInfo = "ownerStealPetInfo"; // away from home
    static constexpr const char* POPUP_STATE_FriendPetInfo = "friendPetInfo";

    explicit PetCard(Game& game);

    // For a pet of an unknown breed, all three leave the card as it is.
    void updateOwnerPetUI(const PetRecord& pet);
    void updateFriendPetUI(const PetRecord& pet);
    void showQualityUp(const PetRecord& pet); // portrait, name, stars and the news; nothing to tap

private:
    struct Growth;
    struct Status;

    Growth growthOf(const PetRecord& pet, const common::PetType& type) const;
    Status statusOf(const PetRecord& pet, const Growth& growth) const;
    Status statusAway(const PetRecord& pet, const Growth& growth) const;
    Status hungryStatus(const PetRecord& pet, const Growth& growth) const;
    std::string mealText(const Growth& growth) const;
    std::string growingText(const PetRecord& pet, const Growth& growth) const;
    std::string readyText(const Growth& growth) const;
    void showNameAndStars(const PetRecord& pet, const common::PetType& type);
    void showPortrait(const PetRecord& pet);
    void showStatus(const Status& status);
    void setPetWishIconAndBtn(const Status& status, const Growth& growth);
    bool isAway() const { return currentState() == POPUP_STATE_OwnerStealPetInfo; }

    struct Portrait {
        Lanholm::PetKey pet;
        common::Id breed;
        Lanholm::PetGrowState age;
        bool operator==(const Portrait&) const = default;
    };

    Game& game_;
    std::optional<Portrait> portrait_;
};

}
