#pragma once
#include "game/hud/TopBar.h"

namespace game {

struct UiEvent;

// In the upper left corner: the player's level, the experience bar and the sheep count with its limit.
// On another farm it shows the owner's photo and welcome text, and a friend's bookmark.
class LeftTopUIMediator : public TopBar {
public:
    explicit LeftTopUIMediator(Game& game);

    void onInputModeUpdate() override;
    void update();

    // Makes room for the command menu, and takes it back.
    void moveRight() { slide(50); }
    void moveLeft() { slide(0); }

    void updateExp(int64_t gained) const;
    engine::Point getExpGoalPoint() const { return expGoalPoint_; } // on the screen: where experience lands

private:
    void onTouchExpDescBtn(const UiEvent& tap);
    void onTouchPopulationDescBtn(const UiEvent& tap);
    void updateLevel();
    void updatePopulation();
    void updateHost();
    void showPhoto();
    void showBookMark();
    void updateBookMark(bool add);
    void onAddBookMark() { updateBookMark(true); }
    void onDeleteBookMark() { updateBookMark(false); }
    void slide(float shift);
    void goToCorner();

    engine::Point origin_, expGoalPoint_;
    float shift_ = 0; // how far the bar stands to the right of origin_
};

}
