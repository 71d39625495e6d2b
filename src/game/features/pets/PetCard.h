#pragma once
#include "game/model/PetInstanceInfo.h"
#include "game/ui/layout/Layout.h"

namespace common {
struct PetType;
}

namespace game {

// Shows a pet's stars in a gauge sized for its breed's maximum. The gauge's origin is its centre, and its
// stars are STAR_WAY apart.
engine::NodePtr showStars(const Layout& card, const PetRecord& pet, const common::PetType& type);
inline constexpr float STAR_WAY = 24;

// The info card of one of the player's sheep: name, stars, progress of growth, wool or meal, mood and wish.
class PetCard : public Layout {
public:
    explicit PetCard(Game& game);

    void update(const PetInstanceInfo& pet);

private:
    void showMeal(const PetRecord& pet);
    void showGrowth(const PetRecord& pet, const common::PetType& type);
    void showProgress(double ratio, std::string text);
    void showFeeling(const PetInstanceInfo& pet, const common::PetType& type);
    std::string timeOfWool(const PetRecord& pet, const common::PetType& type) const;

    Game& game_;
};

}
