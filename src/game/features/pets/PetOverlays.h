#pragma once
#include "common/records/Pet.h"
#include "engine/Node.h"
#include "game/lib/Module.h"
#include "lanholm/farm/FarmTypes.h"

namespace game {

// Overlay animations attached to a pet on the map. The code that draws a pet updates both classes, and each
// decides whether its animation applies.

// The twinkle of a pet at full quality, shown only when zoomed in.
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
