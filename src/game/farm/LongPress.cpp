/*
 * Turns a touch held on a map object into a selection. The touch starts a ring animation at the
 * finger; moving or lifting the finger removes the ring, and only an animation that plays to its
 * end reaches select. The animation's length is thus the time to hold.
 */
#include "game/farm/LongPress.h"

#include "game/farm/SelectedObjectProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "lanholm/pim/PimObject.h"

namespace game {

void LongPress::watch(const FarmObjectKey& object, std::function<bool()> reacts) {
    const auto node = findOnMap(game(), object);
    if (!node) return;
    node->setTouchBeginHandler([this, object, reacts = std::move(reacts)](engine::Point at) {
        if (use<InputModeProxy>().is({InputModeProxy::DEFAULT}) && reacts()) begin(object, at);
    });
    node->setTouchMoveHandler([this](engine::Point) { cancel(); });
    node->setTouchEndHandler([this](engine::Point) { cancel(); });
}

void LongPress::begin(const FarmObjectKey& object, engine::Point onMap) {
    cancel();
    const float scale = farm().getGameViewScaleFactor();
    const auto ring =
        use<GameSceneMediator>().farmLayer->add(Lanholm::PimObject::create("effect/finger_point.pim"), 1);
    // The ring lies outside the zoomed view, so the map point is converted: with scale 0.5 and the
    // view at (100, 0), (40, 60) becomes (120, 30).
    ring->setPosition(farm().getGameViewPosition() + onMap * scale);
    ring->setScale(scale);
    ring->setUpdateInterval(1.f / 60);
    ring->playWithCallback([this, object] {
        if (use<InputModeProxy>().is({InputModeProxy::DEFAULT})) select(object); // else a story has begun
        cancel();
    });
    ring_ = ring;
}

void LongPress::select(const FarmObjectKey& object) const {
    // The mode must change first: FocusMediator reads it at SELECTEDBEGIN and picks the object up
    // only if EDIT_MODE is already set.
    if (use<CurrentFarmInfoProxy>().isMyFarm()) use<InputModeProxy>().update(InputModeProxy::EDIT_MODE);
    use<SelectedObjectProxy>().setSelectedObject(object);
}

void LongPress::cancel() const {
    if (const auto ring = ring_.lock()) ring->removeFromParent();
}

}
