#pragma once
#include "common/records/Pet.h"
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Animations that a pet carries on the map. Whoever draws a pet tells both classes, and each sees for itself
// whether the pet has earned its animation, which then goes wherever the pet goes.

// The twinkle of a pet whose quality can't rise any further. Only who looks closely sees it.
class QualityFullUpLambEffect : public Module {
public:
    explicit QualityFullUpLambEffect(Game& game);

    void update(const common::PetRecord& pet);
    void remove(const Lanholm::PetKey& pet) const; // until its next update
    static const char* fileOf(int rareness);

private:
    bool isNear() const;
    void updateZoom();

    std::vector<std::weak_ptr<engine::Node>> twinkles_;
};

// The glow of a pet that wears a sticker.
class StickerEffect : public Module {
public:
    using Module::Module;

    void update(const common::PetRecord& pet) const;
};

}
