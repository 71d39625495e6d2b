#pragma once
#include "game/hud/TopBar.h"

namespace game {

// In the upper left corner: the player's level, the experience bar and the sheep count with its limit.
// On another player's farm it shows the owner's welcome text.
class LeftTopUIMediator : public TopBar {
public:
    explicit LeftTopUIMediator(Game& game);

    // Makes room for the command menu, and takes it back.
    void moveRight() { slide(50); }
    void moveLeft() { slide(0); }

    void updateExp(int64_t gained);
    engine::Point getExpGoalPoint() const; // on the screen: where experience lands

private:
    void onTouchExpDescBtn(const UiEvent& tap);
    void onTouchPopulationDescBtn(const UiEvent& tap);
    bool hasPlace() const override;
    void onInputModeUpdate();
    void update();
    void updateHost();
    void updateLevel();
    void updatePopulation();
    void slide(float way);

    const engine::Point home_;
};

}
