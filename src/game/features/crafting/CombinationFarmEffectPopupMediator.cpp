/*
 * Plays the combination on the map: the sheep looks frightened, the whirl turns round it for seven
 * seconds, then its figure is replaced and the party gets three more. The steps form one action
 * sequence, and the figure is looked up anew in each, as it can be gone.
 */
#include "game/features/crafting/CombinationFarmEffectPopupMediator.h"

#include "game/features/pets/CurrentPetListMediator.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/pim/PimObject.h"

namespace game {

static constexpr float MIXING = 7, PARTY = 3; // seconds; MIXING is the length of the music

void CombinationFarmEffectPopupMediator::prepare() {
    send(ShopRequests::HIDE_DETAIL_LIST);
    farm().setPetFace(pet(), Lanholm::PET_FACE_STATE_FRIGHTEN);
}

engine::Action CombinationFarmEffectPopupMediator::perform() {
    const auto mix = [this] {
        const auto sheep = figure();
        if (!sheep) return;
        const auto whirl = sheep->add(Lanholm::PimObject::create("effect/animation/pet/mix.pim"), 1);
        whirl->setPosition({0, -20});
        // Cancels the sheep's own scale: at 0.5 the whirl gets 2 and so keeps its size.
        whirl->setScale(1 / sheep->scaleX(), 1 / sheep->scaleY());
        whirl->setBlendMode("dodge_add");
        // Spreads the frames over the music: 140 frames would change every 0.05 seconds.
        whirl->setUpdateInterval(MIXING / static_cast<float>(whirl->frames()));
        whirl->play();
        send(SoundMediator::PLAY_EFFECT_SEQUENCE, SoundMediator::MIX_PET);
    };
    return action::sequence({action::callback(mix), action::delay(MIXING),
                             action::callback([this] { reveal(); }), action::delay(PARTY)});
}

// The map has shown the old breed until now.
void CombinationFarmEffectPopupMediator::reveal() const {
    // Place and depth are read before removePet() takes the old figure away, and given to the new
    // one.
    const auto place = farm().getPetPosition(pet());
    if (!place) return;
    const int z = figure()->z();
    farm().removePet(pet());
    use<CurrentPetListMediator>().updatePet(pet());
    farm().setPetPosition(pet(), *place);
    farm().setPetVisible(pet(), true);
    if (const auto sheep = figure()) sheep->setZ(z);
    farm().setPetStateEffectAnimation(pet(), Lanholm::PET_STATE_EFFECT_ANIMATION_FLY, false);
    farm().setPetEffectIconType(pet(), Lanholm::PET_EFFECT_ICON_NONE);
    celebrate();
}

}
