#pragma once
#include "game/hud/TopBar.h"

namespace game {

struct UiEvent;

// In the upper right corner: the player's gold and candies, and in the shop, the trade center and the charm
// battle their tickets or bills. What was just gained counts from the moment it lands here.
class RightTopUIMediator : public TopBar {
public:
    // Another farm is on screen and the bar is hidden: whoever knows the friendship with its owner may show
    // one of the friend states.
    static constexpr Notice<> FRIEND_FARM_UPDATE{"RightTopUIMediator/friendFarmUpdate"};

    explicit RightTopUIMediator(Game& game);

    void onInputModeUpdate() override;
    void update();

    void updateGold(int64_t gained) const;
    void updateCandy(int64_t gained) const;
    // On the screen: where coins and candies land.
    engine::Point getGoldGoalPoint() const;
    engine::Point getCandyGoalPoint() const;

private:
    void friendFarmUpdate();
    void showVariant(const char* state, const char* closeButton = nullptr);
    void onTouchCashChargeBtn();
    void onTouchGold(const UiEvent& tap);
    void onTouchCandy(const UiEvent& tap);

    engine::Point home_;
};

}
