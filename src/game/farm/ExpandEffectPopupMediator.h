#pragma once
#include "game/ui/CutScene.h"

namespace game {

// The player looks on while their farm grows.
class ExpandEffectPopupMediator : public CutScene<> {
public:
    explicit ExpandEffectPopupMediator(Game& game)
        : CutScene(game) {}

private:
    void onOpen() override;
};

}
