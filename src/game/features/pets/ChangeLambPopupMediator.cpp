/*
 * Plays the growing-up of one pet as a timed sequence over the farm. prepare marks the pet in
 * CurrentPetListMediator so that it is drawn as a lamb; change hides that figure behind an
 * animation, and reveal lifts the mark, shows the sheep and celebrates. onClose lifts the mark
 * once more and redraws the pet, so it isn't left a lamb, whichever step the scene has reached.
 */
#include "game/features/pets/ChangeLambPopupMediator.h"

#include "game/features/pets/CurrentPetListMediator.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

constexpr float CHANGE = 7, PARTY = 4; // seconds

const char* changeOf(const PetRecord& pet) {
    if (!pet.wasBox) return "effect/animation/pet/change_lamb.pim";
    if (pet.boxId == 10002) return "effect/animation/pet/change_box_wooden.pim";
    if (pet.boxId == 10001) return "effect/animation/pet/change_box01.pim";
    return "effect/animation/pet/change_box.pim";
}

}

// After a reload the map shows the grown sheep already, but the scene begins with the lamb.
void ChangeLambPopupMediator::prepare() { use<CurrentPetListMediator>().setGrowingUp(pet(), true); }

engine::Action ChangeLambPopupMediator::perform() {
    // change runs at 0 seconds and reveal at 7; the sequence ends at 11, which leaves 4 seconds
    // for the party.
    return action::sequence({
        action::callback([this] { change(); }),
        action::delay(CHANGE),
        action::callback([this] { reveal(); }),
        action::delay(PARTY),
    });
}

void ChangeLambPopupMediator::change() const {
    const auto lamb = figure();
    const auto* record = use<CurrentPetListProxy>().find(pet());
    if (!lamb || !record) return;
    send(SoundMediator::PLAY_EFFECT_SEQUENCE,
         record->wasBox ? SoundMediator::GROW_BOX : SoundMediator::GROW_PET);
    // Added to the lamb's parent, because a child of the lamb would disappear with it when it is
    // hidden below.
    const auto change = lamb->parent()->add(Lanholm::PimObject::create(changeOf(*record)), lamb->z());
    change->setPosition(lamb->position() - engine::Point{0, 20});
    change->playAndRemoveSelf();
    lamb->setVisible(false);
}

void ChangeLambPopupMediator::reveal() const {
    use<CurrentPetListMediator>().setGrowingUp(pet(), false);
    farm().setPetVisible(pet(), true);
    if (const auto sheep = figure()) {
        const auto stars = sheep->add(Lanholm::PimObject::create("effect/animation/pet/star_bomb.pim"), 2);
        stars->setPosition({0, -20});
        // The stars are a child of the sheep, so its scale is cancelled out: on a sheep of scale
        // 0.5 they get 2.
        stars->setScale(1 / sheep->scaleX(), 1 / sheep->scaleY());
        stars->playAndRemoveSelf();
    }
    celebrate();
}

// Also called when the sheep has left the farm before its scene could play.
void ChangeLambPopupMediator::onClose() {
    use<CurrentPetListMediator>().setGrowingUp(pet(), false);
    use<CurrentPetListMediator>().updatePet(pet());
}

}
