#pragma once
#include "game/hud/TopBar.h"

namespace game {

struct UiEvent;

// In the upper right corner: the player's gold and candies, and in the shop, the trade center and the charm
// battle their tickets or bills. What was just gained counts from the moment it lands here. On another
// player's farm: the steals and helps left there, and how the two stand to each other.
class RightTopUIMediator : public TopBar {
public:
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
    void onRequestFriend();
    void onAcceptRequest();
    void onTouchCashChargeBtn();
    void onTouchGold(const UiEvent& tap);
    void onTouchCandy(const UiEvent& tap);

    engine::Point home_;
};

}
