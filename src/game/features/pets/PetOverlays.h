#pragma once
#include "common/records/Pet.h"
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// A looping animation on pets of the map, such as a glow. CurrentPetListMediator updates every kind whenever
// it draws a pet.
class PetOverlay : public Module {
public:
    void remove(const Lanholm::PetKey& pet) const; // until its next update
    void setEffectVisible(bool on) const;          // on all pets

protected:
    PetOverlay(Game& game, int tag)
        : Module(game)
        , tag_(tag) {}
    // Does nothing if the pet has this overlay already.
    void start(const Lanholm::PetKey& pet, const char* file, float scale, bool visible,
               engine::Point at = {0, 10}) const;

private:
    engine::Node* find(const Lanholm::PetKey& pet) const;

    const int tag_; // of the animation's node, among the pet's children
};

// The twinkle of a pet at full quality. It starts hidden; then the zoom or the options decide, whichever
// changed last.
class QualityFullUpLambEffect : public PetOverlay {
public:
    explicit QualityFullUpLambEffect(Game& game);

    void update(const common::PetRecord& pet) const;
    static const char* fileOf(int rareness);

private:
    void updateZoom();

    float zoomLayerPrevScale_ = 0;
};

// The glow of a pet that wears a sticker.
class StickerEffect : public PetOverlay {
public:
    explicit StickerEffect(Game& game);

    void update(const common::PetRecord& pet) const;
};

// The puddle in which a thief is stuck.
class HoneyTrapEffect : public PetOverlay {
public:
    explicit HoneyTrapEffect(Game& game);

    void show(const Lanholm::PetKey& pet, bool on) const;
};

}
