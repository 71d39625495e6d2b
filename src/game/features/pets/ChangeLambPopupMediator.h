#pragma once
#include "game/features/pets/PetCutScene.h"

namespace game {

// The cut scene of a lamb growing up: it wraps itself in wool, and out comes a sheep.
class ChangeLambPopupMediator : public PetCutScene {
public:
    explicit ChangeLambPopupMediator(Game& game)
        : PetCutScene(game, EffectStateProxy::PET_GROW_UP) {}

private:
    void prepare() override;
    engine::Action perform() override;
    void change() const;
    void reveal() const;
    void onClose() override;
};

}
