#include "game/features/pets/PetOverlays.h"

#include "game/lib/NativeNotices.h"
#include "game/model/EffectStateProxy.h"
#include "game/model/EnvironmentData.h"
#include "game/model/LowSpecOptionProxy.h"
#include "game/model/PetRules.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using Lanholm::PetKey;

namespace {

constexpr int TWINKLE = 1001, GLOW = 1002; // tags among a pet's children

engine::NodePtr hang(engine::Node& figure, int tag, const char* file, float scale) {
    const auto pim = figure.add(Lanholm::PimObject::create(file), 1);
    pim->setTag(tag);
    pim->setPosition({0, 10});
    pim->setScale(scale);
    pim->playLoop();
    return pim;
}

void remove(const engine::Node& figure, int tag) {
    if (auto* pim = figure.findTagged(tag)) pim->removeFromParent();
}

}

QualityFullUpLambEffect::QualityFullUpLambEffect(Game& game)
    : Module(game) {
    observe(NativeNotices::APPLICATION_ZOOM_IN, [this] { updateZoom(); });
    observe(NativeNotices::APPLICATION_ZOOM_OUT, [this] { updateZoom(); });
}

const char* QualityFullUpLambEffect::fileOf(int rareness) {
    if (rareness >= 5) return "effect/animation/pet/twinkle_high.pim";
    if (rareness <= 2) return "effect/animation/pet/twinkle_low.pim";
    return "effect/animation/pet/twinkle.pim";
}

void QualityFullUpLambEffect::update(const common::PetRecord& pet) {
    const auto figure = farm().getPet(makePetId(pet));
    const auto* type = use<EnvironmentData>().typeOf(pet);
    if (!figure || !type) return;
    if (!use<PetRules>().isFullQuality(pet) || use<LowSpecOptionProxy>()->sheepEffectOff)
        return game::remove(*figure, TWINKLE);
    if (figure->findTagged(TWINKLE) || use<EffectStateProxy>().isRunning()) return;
    const auto twinkle = hang(*figure, TWINKLE, fileOf(type->rareness), 2);
    twinkle->setVisible(isNear());
    twinkles_.push_back(twinkle);
}

void QualityFullUpLambEffect::remove(const PetKey& pet) const {
    if (const auto figure = farm().getPet(pet)) game::remove(*figure, TWINKLE);
}

bool QualityFullUpLambEffect::isNear() const { return farm().getGameViewScaleFactor() > 1; }

void QualityFullUpLambEffect::updateZoom() {
    std::erase_if(twinkles_, [](const auto& twinkle) { return twinkle.expired(); });
    for (const auto& twinkle : twinkles_) twinkle.lock()->setVisible(isNear());
}

void StickerEffect::update(const common::PetRecord& pet) const {
    const auto figure = farm().getPet(makePetId(pet));
    if (!figure) return;
    if (!pet.applySticker || use<LowSpecOptionProxy>()->sheepStickerEffectOff)
        game::remove(*figure, GLOW);
    else if (!figure->findTagged(GLOW))
        hang(*figure, GLOW, "effect/animation/pet/premium.pim", 1.5f);
}

}
