/*
 * Mirrors the list of fields of the farm on screen as slots of the farm view. A full update
 * rebuilds the slots, a list of changed ids redraws just those, and removed records take their
 * slots with them. Drawing goes through draw(), which sets place, crop and state and then lets
 * setSlotWishBalloon() decide on a balloon. Changes of the input or edit mode work on the slots
 * that are already there: they set opacity and touchability, and put up or take away one ghost
 * slot for a field still to be made.
 */
#include "game/fields/CurrentFieldListMediator.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "game/farm/FarmViews.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/FieldLists.h"
#include "game/scene/EffectStateProxy.h"
#include "game/scene/InputModeProxy.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::FieldState;
using Lanholm::GHOST;

namespace {

// The id by which setSlotWishBalloon finds the balloon it hung on a slot before.
constexpr const char* WISH = "fieldWishPim";
constexpr engine::Point WISH_PLACE{0, -60};

// Only a growing field needs the list, which tells its step; the other states map straight to a
// picture. An interrupted field looks like one that has borne.
Lanholm::PlantState getFieldState(const FieldRecord& field, const CurrentFieldListProxy& fields) {
    switch (field.state) {
    case FieldState::READY: return Lanholm::PLANT_STATE_EMPTY;
    case FieldState::GROW: return fields.getGrowStep(field);
    case FieldState::BEARED:
    case FieldState::INTERRUPTED: return Lanholm::PLANT_STATE_BEARED;
    case FieldState::WITHERED: return Lanholm::PLANT_STATE_WITHERED;
    case FieldState::DONE: return Lanholm::PLANT_STATE_DONE;
    }
    // Reached only by a value that no case names. There is no default, so a compiler can warn when
    // a state is added.
    return Lanholm::PLANT_STATE_EMPTY;
}

// Now and then, each at its own time.
engine::Action wobble() {
    // The pause is drawn once, as the action is built, so a balloon repeats with the same one, say
    // 9 seconds, until it is hung anew.
    std::vector<engine::Action> steps{
        action::delay(std::uniform_real_distribution<float>(7, 17)(engine::Engine::get().random()))};
    for (const float degrees : {7.0f, -7.0f, 7.0f, -7.0f, 7.0f, -7.0f})
        steps.push_back(action::rotateTo(degrees, 0.2f));
    steps.push_back(action::rotateTo(3.5f, 0.1f));
    return action::repeatAction(action::sequence(steps));
}

}

CurrentFieldListMediator::CurrentFieldListMediator(Game& game)
    : Module(game) {
    observe(CurrentFieldListProxy::UPDATE, [this] { update(); });
    // Ids are looked up again, and one that is no longer in the list is skipped.
    observe(CurrentFieldListProxy::UPDATE_LIST, [this](const std::vector<Id>& changed) {
        for (const Id& id : changed)
            if (const FieldRecord* field = use<CurrentFieldListProxy>().find(id)) draw(*field);
    });
    observe(CurrentFieldListProxy::REMOVE_LIST, [this](const std::vector<FieldRecord>& gone) {
        for (const FieldRecord& field : gone) farm().removeSlot(field.fieldId);
    });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    // A running effect suppresses the balloons, so each field is decided anew here.
    observe(EffectStateProxy::UPDATED, [this] {
        for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) setSlotWishBalloon(field);
    });
    observe(EditModeProxy::UPDATE, [this] {
        using Mode = InputModeProxy;
        if (use<InputModeProxy>().is(
                {Mode::EDIT_MODE, Mode::DECO_BUY_POSITION_SELECT, Mode::DECO_MOVE_POSITION_SELECT}))
            setAllCurrentSlotOpacity(!use<EditModeProxy>().isTileMode());
    });
}

// Starting from an empty farm leaves no slot behind whose field has gone, without comparing the
// old list with the new.
void CurrentFieldListMediator::update() const {
    farm().removeAllSlot();
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) draw(field);
}

void CurrentFieldListMediator::draw(const FieldRecord& field) const {
    const Lanholm::TilePosition tile(field.x, field.y);
    // A slot that exists is only moved, which keeps the node; the field's type is handed over only
    // when the slot is made.
    if (farm().getSlot(field.fieldId))
        farm().setPlantPosition(field.fieldId, tile);
    else
        farm().addSlot(field.fieldId, tile, static_cast<Lanholm::FieldType>(field.fieldTypeId));
    if (field.cropTypeId != -1) farm().setPlantType(field.fieldId, field.cropTypeId);
    farm().setPlantState(field.fieldId, getFieldState(field, use<CurrentFieldListProxy>()));
    farm().setPlantEffectAnimationType(field.fieldId, Lanholm::PLANT_SLOT_EFFECT_ANIMATION_NONE);
    // Comes last, because the balloon is a child of the slot that was made or found above.
    setSlotWishBalloon(field);
}

// Only the player's own fields ask for something, and not while there is something to celebrate.
void CurrentFieldListMediator::setSlotWishBalloon(const FieldRecord& field) const {
    constexpr int SEEDS = 1, BROOM = 4; // frames
    const auto slot = farm().getSlot(field.fieldId);
    // Done before the returns below: a field that was sown since then must lose its balloon, and
    // one drawn twice must not get two.
    if (auto* old = slot->findChild(WISH)) old->removeFromParent();
    const bool isEmpty = field.state == FieldState::READY, isEatenUp = field.state == FieldState::DONE;
    if (!use<CurrentFarmInfoProxy>().isMyFarm() || use<EffectStateProxy>().isRunning()) return;
    if (!isEmpty && !isEatenUp) return;
    const auto wish = slot->add(Lanholm::PimObject::create("effect/icon/slot/field.pim"));
    wish->setId(WISH);
    wish->gotoAndStop(isEmpty ? SEEDS : BROOM);
    wish->setPosition(WISH_PLACE);
    wish->run(wobble());
}

void CurrentFieldListMediator::onInputModeUpdate() const {
    using Mode = InputModeProxy;
    const auto& mode = use<InputModeProxy>();
    // The ghost goes at each change of mode and returns only in MAKE_SLOT, so no way out of that
    // mode needs its own clean-up.
    farm().removeSlot(GHOST);
    if (mode.is({Mode::MAKE_SLOT})) addTempSlot();
    const bool editsTiles = mode.is({Mode::EDIT_MODE}) && use<EditModeProxy>().isTileMode();
    setAllCurrentSlotOpacity(!editsTiles &&
                             !mode.is({Mode::DECO_BUY_POSITION_SELECT, Mode::DECO_MOVE_POSITION_SELECT}));
}

// Somewhere free near the middle of the farm.
void CurrentFieldListMediator::addTempSlot() const {
    // Whole tiles: a farm of 25 gives 12. The search from there is for a free area of 2 by 2.
    const int middle = use<CurrentFarmInfoProxy>()->farmSize / 2;
    // Null when the mode carries no field type; the ghost is then a gold field.
    const auto* type = use<InputModeProxy>().param<common::FieldType>();
    farm().addSlot(GHOST, farm().getEmptyArea({middle, middle}, 2, 2, Lanholm::FARM_PLACE_TYPE_SLOT),
                   type && *type == common::FIELD_TYPE_CASH ? Lanholm::FIELD_CANDY : Lanholm::FIELD_GOLD);
    use<SelectedObjectProxy>().setSelectedObject(FieldKey{GHOST});
}

// Full is 255, otherwise 128, about half. Dimmed plants take no touches either, so they don't get
// in the way while tiles or decorations are being placed.
void CurrentFieldListMediator::setAllCurrentSlotOpacity(bool full) const {
    for (const FieldRecord& field : use<CurrentFieldListProxy>().getList()) {
        if (const auto slot = farm().getSlot(field.fieldId)) slot->setOpacity(full ? 255 : 128);
        farm().setPlantTouchable(field.fieldId, full);
    }
}

}
