#pragma once
#include "game/hud/TopBar.h"

namespace game {

// In the upper right corner: the player's gold and candies. What was just gained counts from the moment it
// lands here.
class RightTopUIMediator : public TopBar {
public:
    explicit RightTopUIMediator(Game& game);

    void updateGold(int64_t gained);
    void updateCandy(int64_t gained);
    // On the screen: where coins and candies land.
    engine::Point getGoldGoalPoint() const;
    engine::Point getCandyGoalPoint() const;

private:
    void onTouchGold(const UiEvent& tap);
    void onTouchCandy(const UiEvent& tap);
    bool hasPlace() const override;
    void update();

    int64_t risingGold_ = 0;
};

}
