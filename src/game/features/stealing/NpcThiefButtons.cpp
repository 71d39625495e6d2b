/*
 * Keeps a touch area on each NPC farm field whose attached sheep has the wish ALERT; a tap on it
 * opens the thief popup. Changes to the fields or to the pets run the same pass over the whole
 * field list, since either can bring or remove a thief.
 */
#include "game/features/stealing/NpcThiefButtons.h"

#include "game/features/stealing/VuverirozuvPopupMediator.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

static constexpr int BUTTON_TAG = 1100;

NpcThiefButtons::NpcThiefButtons(Game& game)
    : Module(game) {
    observe(CurrentFieldListProxy::UPDATE, [this] { update(); });
    observe(CurrentPetListProxy::UPDATE, [this] { update(); });
    observe(CurrentPetListProxy::UPDATE_LIST, [this] { update(); });
}

void NpcThiefButtons::update() const {
    if (!use<CurrentUserInfoProxy>().isNpc()) return;
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList())
        setNpcFarmVuverirozuvTouchHandler(field);
}

void NpcThiefButtons::setNpcFarmVuverirozuvTouchHandler(const FieldRecord& field) const {
    const auto slot = farm().getSlot(field.fieldId);
    if (!slot) return;
    // Comes before the checks on the pet, so that a field whose thief has gone loses its button
    // and repeated updates don't pile up several.
    if (engine::Node* old = slot->findTagged(BUTTON_TAG)) old->removeFromParent();
    const PetInstanceInfo* pet = use<CurrentPetListProxy>().getPet(field.attachedPetId, field.attachedUserId);
    if (!pet || pet->wish != PetWishType::ALERT) return;

    // The button keeps its own copy of the record, as the list may have changed by the time of the
    // tap.
    const auto report = [this, thief = PetRecord(*pet)] {
        use<VuverirozuvPopupMediator>().showOnNpcFarm(thief);
    };
    const auto button = slot->add(engine::make<Lanholm::UIFlowButton>(engine::Size{50, 60}, nullptr, report));
    button->setId("thiefButton");
    button->setTag(BUTTON_TAG);
    button->setAnchor({0, 0});
    button->setPosition({-20, 40});
}

}
