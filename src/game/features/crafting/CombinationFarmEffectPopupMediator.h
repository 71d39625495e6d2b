#pragma once
#include "game/features/pets/PetCutScene.h"

namespace game {

// The cut scene of a combination: magic whirls round the sheep, and it is of the new breed.
class CombinationFarmEffectPopupMediator : public PetCutScene {
public:
    explicit CombinationFarmEffectPopupMediator(Game& game)
        : PetCutScene(game, EffectStateProxy::PET_UPGRADE) {}

private:
    void prepare() override;
    engine::Action perform() override;
    void reveal() const;
};

}
