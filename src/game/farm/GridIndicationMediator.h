#pragma once
#include "game/lib/Module.h"

namespace game {

// Shows the grid of the farm while something can be placed or moved, and in the flat view.
class GridIndicationMediator : public Module {
public:
    explicit GridIndicationMediator(Game& game);

    void setDragableGridVisible(bool on) const;
    void refreshGrid() const; // draws a visible grid anew, when something was moved or turned

private:
    void onInputModeUpdate() const;
    void onViewModeUpdate() const;
    void onEditModeUpdate() const;
    void onSelected() const;
    void onDeselected() const;
    bool isFlat() const;
    bool isMyFarm() const;
};

}
