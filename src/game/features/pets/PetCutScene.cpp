/*
 * Plays a scene about one pet when a reservation of its type arrives, at once if the player is
 * waiting for it and otherwise by way of `announce`. Opening sets up a stage, shows the pet alone
 * and runs a single timeline: a first look, the zoom, the subclass's action, then closing. The pet
 * is looked up by its key at each use, so it may leave halfway through.
 */
#include "game/features/pets/PetCutScene.h"

#include "common/records/types/Pet.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/features/pets/CutSceneLoan.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/MessageBox.h"
#include "game/ui/effects/EffectManager.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

constexpr int PRIORITY = 1;
constexpr int IN_FRONT = 1;                          // z order, above every house
constexpr float FIRST_LOOK = 1, COMING_CLOSE = 0.4f; // seconds

}

PetCutScene::PetCutScene(Game& game, EffectStateProxy::Type type)
    : CutScene(game, PRIORITY) {
    // The type is fixed when the scene is constructed; reservations of other types are ignored.
    observe(EffectStateProxy::RESERVED, [this, type](const EffectStateProxy::Reservation& moment) {
        if (moment.type != type) return;
        isAwaited(moment) ? show(moment) : announce(moment);
    });
}

// The player waits to see what a mix has made, and how the lamb grows up that they feed from its card.
bool PetCutScene::isAwaited(const EffectStateProxy::Reservation& moment) const {
    return moment.type == EffectStateProxy::PET_UPGRADE ||
           (moment.type == EffectStateProxy::PET_GROW_UP &&
            use<SelectedObjectProxy>().isSelected(moment.pet));
}

Lanholm::FarmObjectPtr PetCutScene::figure() const { return farm().getPet(pet()); }

// An unknown breed falls back to a plain sheep.
const common::PetType& PetCutScene::breed() const {
    // Static because the method returns a reference, which must outlive the call.
    static const common::PetType UNKNOWN;
    const PetRecord* record = use<CurrentPetListProxy>().find(pet());
    const auto* type = record ? use<EnvironmentData>().typeOf(*record) : nullptr;
    return type ? *type : UNKNOWN;
}

// A pet that has left the farm while its scene waited is not celebrated.
void PetCutScene::onOpen() {
    // Comes before the stage is built and anything on the farm is changed.
    if (!figure()) return close();
    stage_ = screen()->add(engine::make<engine::Layer>());
    // Undoes the stretching of `screen`: where its scaleX is 1.5, the stage gets 1 / 1.5, and
    // pictures on it keep their proportions.
    stage_->setScale(1 / screen()->scaleX(), 1 / screen()->scaleY());
    keepWhileOpen(use<CutSceneLoan>().take(param(), InputModeProxy::HIDE_UI));
    use<MessageBox>().hide();
    lookAtPetAlone();
    prepare();
    // `perform()` is called right here, while the sequence is being built; only the action it
    // returns waits the 1.4 seconds. Whatever must happen on the camera's arrival belongs inside
    // that action.
    stage()->run(action::sequence({
        action::delay(FIRST_LOOK),
        action::callback([this] { use<ZoomLayerControl>().controlViewScale(1, COMING_CLOSE); }),
        action::delay(COMING_CLOSE),
        perform(),
        action::callback([this] { close(); }),
    }));
}

void PetCutScene::lookAtPetAlone() {
    use<CurrentPetListMediator>().removeHelpFriendThumb(pet());
    // All pets are hidden first and this one is shown after; the other way round, it would vanish
    // with the rest.
    farm().setPetVisible(false);
    farm().setPetVisible(pet(), true);
    farm().leavePetFromRidableDeco(pet());
    farm().setPetAction(pet(), Lanholm::PET_ACTION_STATE_STOP);
    farm().setPetStateEffectAnimation(pet(), Lanholm::PET_STATE_EFFECT_ANIMATION_FLY, false);
    farm().setPetEffectIconType(pet(), Lanholm::PET_EFFECT_ICON_NONE);
    farm().setCameraFocusOnObject(figure());
    if (const auto node = figure()) node->setZ(IN_FRONT);
    keepWhileOpen(farm().setZoomLayerUntouchable());
    farm().getCityFrontLayer()->setVisible(false); // no cloud passes before it
}

void PetCutScene::jumpForJoy() const {
    farm().setPetAction(pet(), Lanholm::PET_ACTION_STATE_FUN);
    farm().setPetFace(pet(), Lanholm::PET_FACE_STATE_HAPPY);
}

void PetCutScene::celebrate() const {
    jumpForJoy();
    use<EffectManager>().fireBombEffect(stage());
    // Side -1 puts a trumpeter at x = 120 and side 1 at x = 360, equally far from the middle of
    // the stage at 240. The scale of -side mirrors the right one, so that the two face opposite
    // ways.
    for (const float side : {-1.0f, 1.0f}) {
        const auto trumpet =
            stage()->add(Lanholm::PimObject::create("effect/animation/pet/trumpet_lamb.pim"));
        trumpet->setPosition({240 + 120 * side, 150});
        trumpet->setScale(-side, 1);
        trumpet->playAndRemoveSelf();
    }
}

}
