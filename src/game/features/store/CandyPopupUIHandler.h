#pragma once
#include "game/lib/Module.h"

namespace game {

// The buttons of the candy popup.
class CandyPopupUIHandler : public Module {
public:
    explicit CandyPopupUIHandler(Game& game);

private:
    void onTouchedBuyCandyBtn();
    void onDecline();
    void onGotoShop();
    void onClose();
};

}
