#include "game/ui/FocusIcon.h"

#include "engine/Action.h"
#include "engine/Sprite.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/farm/PetName.h"

namespace game {

static constexpr engine::Point LOW{0, 30}, HIGH{0, 60}; // over the node's origin

void FocusIcon::addFocusIcon(engine::Node& node) {
    removeFocusIcon();
    const auto icon = node.add(engine::make<engine::Sprite>("UI/focus.png"), 2);
    icon->setId("focusIcon");
    const auto* object = dynamic_cast<const Lanholm::FarmObject*>(&node);
    // Over a flat object the arrow comes down to its middle, or it would point at what stands behind.
    if (const float middle = object ? object->flatMiddle() : 0; middle > 0)
        icon->setAnchor({0.5f, (LOW.y + middle) / icon->size().height});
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
