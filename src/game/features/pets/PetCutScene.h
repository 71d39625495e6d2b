#pragma once
#include "engine/Action.h"
#include "game/model/EffectStateProxy.h"
#include "game/ui/CutScene.h"
#include "lanholm/farm/FarmFacade.h"

namespace common {
struct PetType;
}

namespace game {

// A great moment of one pet, for which everything else holds still: the farm falls silent, the others leave
// the picture, the camera comes close, and the pet has its show.
//
// The scene keeps time on its own stage and not on the pet: should the pet be gone by then, its part is left
// out, and the scene still comes to its end.
class PetCutScene : public CutScene<EffectStateProxy::Reservation> {
public:
    PetCutScene(Game& game, EffectStateProxy::Type type);

protected:
    virtual void prepare() {}             // before anybody sees the pet
    virtual engine::Action perform() = 0; // once the camera is there

    const Lanholm::PetKey& pet() const { return param().pet; }
    Lanholm::FarmObjectPtr figure() const; // on the map; null when it isn't there any more
    int grade() const { return param().grade; }
    const common::PetType& breed() const;
    void rejoice() const;
    // The camera slowly comes to where the pet seems CLOSE_UP times as large.
    void comeCloser(float seconds) const;
    static constexpr float CLOSE_UP = 1.5f;

    // In the middle of the screen, 480 x 320; and all of the screen, however wide, as if it were that size.
    engine::NodePtr stage() const { return stage_; }
    engine::NodePtr screen() const { return layout().root(); }

private:
    void onOpen() override;
    void onClose() override;
    void lookAtPetAlone();

    engine::NodePtr stage_;
};

}
