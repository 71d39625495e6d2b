#pragma once
#include "common/records/types/Pet.h"
#include "engine/Action.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/CutScene.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

// Base of the cut scenes about one pet: the game pauses, the music stops, the other pets are hidden, the
// camera zooms in, and `perform` plays.
//
// The timeline runs on the scene's own stage node, not on the pet: if the pet is removed meanwhile, its part
// is skipped and the scene still finishes.
class PetCutScene : public CutScene<EffectStateProxy::Reservation> {
public:
    PetCutScene(Game& game, EffectStateProxy::Type type);

protected:
    virtual void prepare() {}             // before the pet is shown
    virtual engine::Action perform() = 0; // its action runs once the camera has arrived

    const Lanholm::PetKey& pet() const { return param().pet; }
    Lanholm::FarmObjectPtr figure() const; // the pet on the map; null when it has left
    int grade() const { return param().grade; }
    const common::PetType& breed() const;
    void jumpForJoy() const;
    void celebrate() const; // the pet jumps between two trumpeters, under fireworks

    // The stage is 480 x 320 in the middle of the screen. `screen` has the same size in points, but is
    // stretched over all of the screen, however wide that is.
    engine::NodePtr stage() const { return stage_; }
    engine::NodePtr screen() const { return layout().root(); }

private:
    bool isAwaited(const EffectStateProxy::Reservation& moment) const;
    void onOpen() override;
    void lookAtPetAlone();

    engine::NodePtr stage_;
};

}
