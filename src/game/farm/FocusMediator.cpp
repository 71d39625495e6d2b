#include "game/farm/FocusMediator.h"

#include "common/records/Deco.h"
#include "engine/Action.h"
#include "engine/Sprite.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/model/EffectStateProxy.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"

namespace game {

namespace {

constexpr engine::Point LOW{0, 30}, HIGH{0, 60}; // of the arrow, over the object's origin

}

FocusMediator::FocusMediator(Game& game)
    : Module(game) {
    observe(SelectedObjectProxy::SELECTEDBEGIN, [this] { onSelected(); });
    observe(SelectedObjectProxy::DESELECTEDEND, [this] { onDeselected(); });
}

void FocusMediator::onSelected() {
    const auto& selection = use<SelectedObjectProxy>();
    const auto object = findOnMap(game(), *selection.getSelectedObject());
    if (!object || use<EffectStateProxy>().isRunning()) return;
    // A sheep needs no arrow, which would hide its name and face: its card is open.
    if (selection.getSelected<Lanholm::PetKey>()) return farm().setCameraFocusOnObject(object);

    const bool isMyFarm = use<CurrentFarmInfoProxy>().isMyFarm();
    const common::DecoRecord* deco = selection.getSelectedDeco();
    if (deco && (deco->state == common::DecoState::BUILDING || !isMyFarm)) return lookAt(object);

    const auto& mode = use<InputModeProxy>();
    const bool isEdited = mode.is({InputModeProxy::EDIT_MODE}), isPlaced = mode.isPlacing();
    const bool isMyField = selection.getSelected<FieldKey>() && isMyFarm;
    if (isEdited || isPlaced) pickUp(object);
    if (isPlaced || (isMyField && !isEdited)) lookAt(object);
}

void FocusMediator::onDeselected() {
    farm().releasePickUpObject();
    farm().releaseCameraFocusOn();
    if (const auto icon = icon_.lock()) icon->removeFromParent();
}

void FocusMediator::lookAt(const engine::NodePtr& object) {
    follow(object);
    farm().releaseCameraFocusOn();
}

void FocusMediator::follow(const engine::NodePtr& object) {
    farm().setCameraFocusOnObject(object);
    if (const auto old = icon_.lock()) old->removeFromParent();
    const auto icon = object->add(engine::make<engine::Sprite>("UI/focus.png"));
    icon->setPosition(HIGH);
    icon->run(action::repeatAction(
        action::sequence({action::moveTo(LOW, 1), action::moveTo(HIGH, 1), action::delay(0.5f)})));
    icon_ = icon;
}

void FocusMediator::pickUp(const engine::NodePtr& object) const {
    farm().pickUpObject(object);
    farm().setPickUpObjectDragable(true);
}

}
