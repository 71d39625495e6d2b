#include "lanholm/farm/PetName.h"

#include "lanholm/farm/FarmTypes.h"

namespace Lanholm {

// The name's label remembers its present token, as two things may take its place at once.
common::Token hidePetName(engine::Node& pet) {
    engine::Node* name = pet.findTagged(PET_NAME_TAG);
    if (!name) return {};
    const auto* known = std::any_cast<std::weak_ptr<void>>(&name->extra);
    if (common::Token hidden = known ? known->lock() : nullptr) return hidden;
    name->setVisible(false);
    common::Token hidden = common::onRelease([weak = name->weak_from_this()] {
        if (const auto label = weak.lock()) label->setVisible(true);
    });
    name->extra = std::weak_ptr<void>(hidden);
    return hidden;
}

}
