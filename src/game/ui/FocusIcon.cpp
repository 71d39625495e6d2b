#include "game/ui/FocusIcon.h"

#include "engine/Action.h"
#include "engine/Sprite.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/farm/PetName.h"

namespace game {

static constexpr engine::Point LOW{0, 30}, HIGH{0, 60}; // over the node's origin
static constexpr engine::Point ABOVE_FLAT{0.5f, 1.5f};  // or it would point at what stands behind

void FocusIcon::addFocusIcon(engine::Node& node) {
    removeFocusIcon();
    const auto icon = node.add(engine::make<engine::Sprite>("UI/focus.png"), 2);
    icon->setId("focusIcon");
    const auto* object = dynamic_cast<const Lanholm::FarmObject*>(&node);
    if (object && object->isFlat()) icon->setAnchor(ABOVE_FLAT);
    icon->run(action::repeatAction(
        action::sequence({action::moveTo(HIGH, 1), action::delay(0.5f), action::moveTo(LOW, 1)})));
    icon_ = icon;
    hiddenName_ = Lanholm::hidePetName(node);
}

void FocusIcon::removeFocusIcon() {
    hiddenName_.reset();
    if (const auto icon = icon_.lock()) icon->removeFromParent();
}

}
