#pragma once
#include "game/ui/CutScene.h"

namespace game {

// The cut scene of a farm expansion.
class ExpandEffectPopupMediator : public CutScene<> {
public:
    explicit ExpandEffectPopupMediator(Game& game)
        : CutScene(game) {}

private:
    void onOpen() override;
    void showWholeFarm();
};

}
