#pragma once
#include "game/features/crafting/CombinationPopupMediator.h"
#include "game/ui/ListView.h"

namespace game {

// What the sheep on the card can be turned into with the player's recipes.
class CodiListPopupMediator : public Window {
public:
    explicit CodiListPopupMediator(Game& game);

private:
    void onTouchCodiBtn();
    void fill(Cell& cell, const OpenRecipe& entry) const;
    void choose(OpenRecipe entry);

    ListView<OpenRecipe> list_;
};

}
