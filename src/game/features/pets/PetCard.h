#pragma once
#include "game/model/PetInstanceInfo.h"
#include "game/ui/layout/Layout.h"

namespace common {
struct PetType;
}

namespace game {

// Shows a pet's stars in the gauge of its breed, which has as many as it can win. Its middle is its origin,
// and its stars stand STAR_WAY apart.
engine::NodePtr showStars(const Layout& card, const PetRecord& pet, const common::PetType& type);
inline constexpr float STAR_WAY = 24;

// The card of one of the player's sheep: its name and stars, how far it or its wool has grown or its meal is
// eaten, how it feels, and what it wishes for.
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
