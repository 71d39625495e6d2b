#include "game/features/fields/CurrentFieldListMediator.h"

#include "engine/Action.h"
#include "game/farm/FarmViews.h"
#include "game/farm/LongPress.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/lib/chance.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/FarmViewProxy.h"
#include "game/model/FieldLists.h"
#include "game/model/InputModeProxy.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::FieldState;
using Lanholm::GHOST;

namespace {

constexpr const char* WISH_BALLOON = "fieldWishPim";
enum SlotWishType { WISH_COMMAND_READY = 1, WISH_COMMAND_CLEAN = 4 }; // frames of the balloon

// Every balloon has a pause of its own, so that they wobble out of step.
engine::Action wobble() {
    using namespace action;
    return repeatAction(
        sequence({delay(chance::between(7.f, 17.f)),
                  repeatAction(sequence({rotateTo(7, 0.2f), rotateTo(-7, 0.2f)}), 3), rotateTo(3.5f, 0.1f)}));
}

}

CurrentFieldListMediator::CurrentFieldListMediator(Game& game)
    : Module(game) {
    observe(CurrentFieldListProxy::UPDATE, [this] { update(); });
    observe(CurrentFieldListProxy::UPDATE_LIST, [this](const std::vector<Id>& changed) {
        for (const Id& id : changed)
            if (const FieldRecord* field = use<CurrentFieldListProxy>().find(id)) draw(*field);
    });
    observe(CurrentFieldListProxy::REMOVE_LIST, [this](const std::vector<FieldRecord>& gone) {
        for (const FieldRecord& field : gone) farm().removeSlot(field.fieldId);
    });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(EditModeProxy::UPDATE, [this] {
        if (use<InputModeProxy>().isArranging()) setAllCurrentSlotOpacity(!use<EditModeProxy>().isTileMode());
    });
}

void CurrentFieldListMediator::update() const {
    farm().removeAllSlot();
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) draw(field);
}

void CurrentFieldListMediator::draw(const FieldRecord& field) const {
    if (use<FarmViewProxy>().isGamePlaying()) return;
    const Lanholm::TilePosition tile(field.x, field.y);
    if (farm().getSlot(field.fieldId)) {
        farm().setPlantPosition(field.fieldId, tile);
    } else {
        farm().addSlot(field.fieldId, tile, static_cast<Lanholm::FieldType>(field.fieldTypeId));
        use<LongPress>().watch(FieldKey{field.fieldId}, [this, id = field.fieldId] {
            const FieldRecord* pressed = use<CurrentFieldListProxy>().find(id);
            return use<CurrentFarmInfoProxy>().isMyFarm() && pressed &&
                   pressed->state != FieldState::INTERRUPTED;
        });
    }
    if (field.cropTypeId != -1) farm().setPlantType(field.fieldId, field.cropTypeId);
    farm().setPlantState(field.fieldId, use<CurrentFieldListProxy>().getFieldState(field));
    setSlotWishBalloon(field);
    farm().setPlantEffectAnimationType(field.fieldId, Lanholm::PLANT_SLOT_EFFECT_ANIMATION_NONE);
}

void CurrentFieldListMediator::setSlotWishBalloon(const FieldRecord& field) const {
    const auto slot = farm().getSlot(field.fieldId);
    if (auto* old = slot->findChild(WISH_BALLOON)) old->removeFromParent();
    const bool isEmpty = field.state == FieldState::READY;
    if (!use<CurrentFarmInfoProxy>().isMyFarm() || (!isEmpty && field.state != FieldState::DONE)) return;
    const auto balloon = slot->add(Lanholm::PimObject::create("effect/icon/slot/field.pim"), 1);
    balloon->setId(WISH_BALLOON);
    balloon->gotoAndStop(isEmpty ? WISH_COMMAND_READY : WISH_COMMAND_CLEAN);
    balloon->setPosition({0, -60});
    balloon->run(wobble());
}

void CurrentFieldListMediator::onInputModeUpdate() const {
    using Mode = InputModeProxy;
    const auto& mode = use<InputModeProxy>();
    farm().removeSlot(GHOST);
    if (mode.is({Mode::MAKE_SLOT})) addTempSlot();
    if (mode.isLoadingFarm() || mode.is({Mode::CHARMBATTLE_INGAME})) return;
    if (mode.is({Mode::DEFAULT})) {
        if (!use<LoadOwnerDataCmd>().hadLoadComplete()) return;
        farm().setSlotVisible(true);
    }
    const bool editsTiles = mode.is({Mode::EDIT_MODE}) && use<EditModeProxy>().isTileMode();
    setAllCurrentSlotOpacity(!editsTiles && !mode.isPlacingDeco() && !mode.is({Mode::SHOP_PLANT_WINDOW}));
}

// Somewhere free near the middle of the farm.
void CurrentFieldListMediator::addTempSlot() const {
    const int middle = use<CurrentFarmInfoProxy>()->farmSize / 2;
    const auto* type = use<InputModeProxy>().param<common::FieldType>();
    farm().addSlot(GHOST, farm().getEmptyArea({middle, middle}, 2, 2, Lanholm::FARM_PLACE_TYPE_SLOT),
                   type && *type == common::FIELD_TYPE_CASH ? Lanholm::FIELD_CANDY : Lanholm::FIELD_GOLD);
    use<SelectedObjectProxy>().setSelectedObject(FieldKey{GHOST});
}

void CurrentFieldListMediator::setAllCurrentSlotOpacity(bool full) const {
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) {
        if (const auto slot = farm().getSlot(field.fieldId)) slot->setOpacity(full ? 255 : 128);
        farm().setPlantTouchable(field.fieldId, full);
    }
}

}
