/*
 * Hangs looping animations on the pets' figures as tagged child nodes. The tag is the only record
 * of an overlay: by it `start` avoids a second one, and removing and hiding find the node. The
 * twinkle and the glow follow the pet's record and the options, the twinkle also the zoom, while
 * the puddle follows its caller's flag.
 */
#include "game/features/pets/PetOverlays.h"

#include "game/lib/NativeNotices.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/LowSpecOptionProxy.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using Lanholm::PetKey;

// The numbers must differ, or `start` would take another kind's node for its own and add nothing.
static constexpr int TWINKLE = 1001, GLOW = 1002, HONEY = 1003;

engine::Node* PetOverlay::find(const PetKey& pet) const {
    const auto figure = farm().getPet(pet);
    return figure ? figure->findTagged(tag_) : nullptr;
}

void PetOverlay::start(const PetKey& pet, const char* file, float scale, bool visible,
                       engine::Point at) const {
    const auto figure = farm().getPet(pet);
    // An overlay that is already there keeps its scale and visibility, and its loop does not start
    // over when the pet is redrawn.
    if (!figure || find(pet)) return;
    const auto pim = figure->add(Lanholm::PimObject::create(file), 1);
    pim->setTag(tag_);
    pim->setPosition(at);
    pim->setScale(scale);
    pim->setVisible(visible);
    pim->playLoop();
}

void PetOverlay::remove(const PetKey& pet) const {
    if (engine::Node* pim = find(pet)) pim->removeFromParent();
}

// Reaches only overlays that exist now; one started later takes its visibility from the argument
// of `start`.
void PetOverlay::setEffectVisible(bool on) const {
    for (const PetRecord& pet : use<CurrentPetListProxy>().getList())
        if (engine::Node* pim = find(makePetId(pet))) pim->setVisible(on);
}

QualityFullUpLambEffect::QualityFullUpLambEffect(Game& game)
    : PetOverlay(game, TWINKLE) {
    observe(NativeNotices::APPLICATION_ZOOM_IN, [this] { updateZoom(); });
    observe(NativeNotices::APPLICATION_ZOOM_OUT, [this] { updateZoom(); });
    observe(LowSpecOptionProxy::UPDATE,
            [this] { setEffectVisible(!use<LowSpecOptionProxy>()->sheepEffectOff); });
}

// The middle file is left for a rareness of 3 or 4.
const char* QualityFullUpLambEffect::fileOf(int rareness) {
    if (rareness >= 5) return "effect/animation/pet/twinkle_high.pim";
    if (rareness <= 2) return "effect/animation/pet/twinkle_low.pim";
    return "effect/animation/pet/twinkle.pim";
}

void QualityFullUpLambEffect::update(const PetRecord& pet) const {
    if (!use<PetRules>().isFullQuality(pet)) return remove(makePetId(pet));
    // A running effect holds back only the start, not the removal above; the twinkle then has to
    // wait for a later update.
    if (use<EffectStateProxy>().isRunning()) return;
    start(makePetId(pet), fileOf(use<EnvironmentData>().typeOf(pet)->rareness), 2, false);
}

void QualityFullUpLambEffect::updateZoom() {
    const float scale = farm().getGameViewScaleFactor();
    // Stores the new scale and compares the old one in a single step, so a notice without a change
    // does nothing. Going from 1 to 1.5 shows the twinkles if the option allows them; going back
    // to 1 hides them.
    if (std::exchange(zoomLayerPrevScale_, scale) != scale)
        setEffectVisible(scale > 1 && !use<LowSpecOptionProxy>()->sheepEffectOff);
}

StickerEffect::StickerEffect(Game& game)
    : PetOverlay(game, GLOW) {
    observe(LowSpecOptionProxy::UPDATE,
            [this] { setEffectVisible(!use<LowSpecOptionProxy>()->sheepStickerEffectOff); });
}

void StickerEffect::update(const PetRecord& pet) const {
    if (!pet.applySticker) return remove(makePetId(pet));
    // The option is read here for a new glow; later changes reach it through the observer.
    start(makePetId(pet), "effect/animation/pet/premium.pim", 1.5f,
          !use<LowSpecOptionProxy>()->sheepStickerEffectOff);
}

HoneyTrapEffect::HoneyTrapEffect(Game& game)
    : PetOverlay(game, HONEY) {}

void HoneyTrapEffect::show(const PetKey& pet, bool on) const {
    if (!on) return remove(pet);
    // Lies 30 below the figure's origin, where the other overlays sit 10 above it.
    start(pet, "effect/animation/pet/honeytrap.pim", 1, true, {0, -30});
}

}
