/*
 * Turns touches into taps, drags of the held object, and panning or zooming of the map.
 * `touchBegan` stores what lies under the finger, the first `touchMoved` decides between dragging
 * and panning, and `touchEnded` reports a tap to the game. Callbacks run in between and may change
 * the finger or the held object, so the code looks at both again afterwards. `getTapTextAt` uses
 * the same hit tests as a real touch.
 */
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/farm/FarmImpl.h"

#include <ranges>

namespace Lanholm {

using engine::Point;

namespace {

constexpr float THUMB = 22; // the touch radius, in screen points

// Decorations let taps through to a sign behind them.
std::shared_ptr<MapObject> frontmostAt(Point onMap, const engine::Node& layer) {
    std::shared_ptr<MapObject> frontmost;
    // From the last child to the first, since later children are drawn over earlier ones.
    for (const engine::NodePtr& child : layer.children() | std::views::reverse) {
        const auto object = std::dynamic_pointer_cast<MapObject>(child);
        if (!object || !object->inReach()) continue;
        // A sign wins even when a decoration in front has already been found.
        if (object->signCovers(onMap)) return object;
        if (!object->covers(onMap)) continue;
        if (!frontmost) frontmost = object;
        // Anything but a decoration blocks what is behind it. Behind a tree the search goes on,
        // but only a sign can still take the tree's place.
        if (!std::dynamic_pointer_cast<FarmDeco>(object)) break;
    }
    return frontmost;
}

std::shared_ptr<MapObject> fieldUnder(Point onMap, const engine::Node& layer) {
    for (const engine::NodePtr& child : layer.children()) {
        const auto field = std::dynamic_pointer_cast<FarmField>(child);
        // Compares tiles instead of the drawn shape, which is how soil behind a house is still
        // found.
        if (field && field->inReach() && contains(field->footprint(), tileAt(onMap))) return field;
    }
    return nullptr;
}

}

// Hit test. The picked-up object has priority. A field's soil can be tapped through a house or a tree, which
// would otherwise lock it away. Sheep are small and move about, so a tap just beside one means the sheep,
// unless it hits a field, another sheep, a sign, or a decoration in front of the sheep.
std::shared_ptr<MapObject> FarmFacade::Impl::objectAt(Point onMap) const {
    const auto inHand = picked.lock();
    if (inHand && inHand->inReach() && inHand->covers(onMap)) return inHand;
    if (const auto object = pointedAt(onMap)) return object;
    if (const auto object = frontmostAt(onMap, *standing)) {
        if (!std::dynamic_pointer_cast<FarmDeco>(object) || object->signCovers(onMap)) return object;
        if (const auto field = fieldUnder(onMap, *standing)) return field;
        const auto pet = petNear(onMap);
        // A smaller depth is nearer to the viewer.
        if (pet && pet->depth() < object->depth()) return pet;
        return object;
    }
    if (const auto pet = petNear(onMap)) return pet;
    return frontmostAt(onMap, *floor);
}

std::shared_ptr<FarmPet> FarmFacade::Impl::petNear(Point onMap) const {
    std::shared_ptr<FarmPet> nearest;
    // The finger covers less of the map when zoomed in: at zoom 2 the 22 points are 11 on the map.
    float reach = THUMB / camera.zoom();
    for (const auto& [key, pet] : pets) {
        const float distance = (pet->heart() - onMap).length();
        if (distance >= reach || !pet->inReach()) continue;
        // The reach shrinks with each hit, so only a nearer sheep can replace this one.
        reach = distance;
        nearest = pet;
    }
    return nearest;
}

bool FarmFacade::takesTouch(Point) const { return !impl_->untouchable.isHeld(); }

// The object to which the arrow points, when the point is on the object or on the arrow.
std::shared_ptr<MapObject> FarmFacade::Impl::pointedAt(Point onMap) const {
    const auto object = pointed.lock();
    // The arrow's priority ends with its time, or as soon as its object is in the hand.
    const bool isOver = engine::Engine::get().time() >= pointedUntil || object == picked.lock();
    if (!object || !object->parent() || !object->inReach() || isOver) return nullptr;
    if (object->covers(onMap) || object->signCovers(onMap)) return object;
    const Point at = arrow->toParent().inverse() * (onMap - object->position());
    const float width = arrow->size().width; // its shaft is narrower than its head
    // For an arrow 30 wide, x has to lie between 5 and 25.
    return arrow->box().contains(at) && std::abs(at.x - width / 2) < width / 3 ? object : nullptr;
}

std::shared_ptr<FarmPet> FarmFacade::Impl::balloonAt(Point onMap) const {
    std::shared_ptr<FarmPet> inFront;
    // The object with the arrow goes before any balloon that covers it.
    if (pointedAt(onMap)) return inFront;
    for (const auto& [key, pet] : pets) {
        if (!pet->inReach() || !pet->balloonCovers(onMap)) continue;
        if (!inFront || pet->depth() < inFront->depth()) inFront = pet;
    }
    return inFront;
}

std::string FarmFacade::getTapTextAt(Point world) const {
    const Point onMap = impl_->camera.onMap(world);
    impl_->standing->sortChildren(); // objects may have moved since the last frame
    if (const auto pet = impl_->balloonAt(onMap)) return pet->tapText();
    const auto object = impl_->objectAt(onMap);
    return object ? object->tapText() : "";
}

void FarmFacade::touchBegan(const engine::Touch& touch) {
    Impl::Finger finger;
    const Point onMap = impl_->camera.onMap(touch.now);
    finger.balloon = impl_->balloonAt(onMap);
    const auto object = impl_->objectAt(onMap);
    // A touch on a balloon leaves `object` empty, so it can't begin a drag of what is behind.
    if (finger.balloon.expired()) finger.object = object;
    // Stored before the callback, because a pick-up from there has to find the finger to mark it.
    impl_->finger = finger;
    if (object && finger.balloon.expired() && object->onTouchBegin) object->onTouchBegin(onMap);
}

void FarmFacade::touchMoved(const engine::Touch& touch) {
    if (!impl_->finger || !touch.dragged || impl_->untouchable.isHeld()) return;
    Impl::Finger& finger = *impl_->finger;
    const Point onMap = impl_->camera.onMap(touch.now);
    const auto object = std::dynamic_pointer_cast<TiledObject>(finger.object.lock());
    if (!finger.moved) {
        finger.moved = true;
        if (object && object == impl_->picked.lock() && impl_->dragable) {
            finger.drags = true;
            finger.left = object->tile();
            // Measured where the touch began, not where it is now. An object at 4, 4 gripped on
            // tile 5, 6 has the grip 1, 2, and goes to 8, 7 when the finger is on 9, 9.
            const TilePosition under = tileAt(impl_->camera.onMap(touch.start));
            finger.grip = {under.x - finger.left.x, under.y - finger.left.y};
        }
        if (object && object->onTouchMove) object->onTouchMove(onMap);
        // The callback may have ended the touch, and the reference `finger` would then refer to
        // nothing. For the same reason the next test reads the finger afresh.
        if (!impl_->finger) return;
    }
    if (impl_->finger->drags) {
        if (object && object->parent()) impl_->drag(*object, tileAt(onMap));
        // A drag doesn't pan the map, even when its object is gone.
        return;
    }
    impl_->camera.letGo();
    impl_->camera.pan(touch.now - touch.previous, getCitySize());
}

// From tile to tile, inside the farm. When the game has moved the object meanwhile, the drag goes on from
// there.
void FarmFacade::Impl::drag(TiledObject& object, TilePosition under) {
    // Measures the grip again from the new place, so the object doesn't jump back under the
    // finger.
    if (object.tile() != finger->left) finger->grip = {under.x - object.tile().x, under.y - object.tile().y};
    const common::Footprint& f = object.footprint();
    const auto held = [&](int tile, int size) {
        // On 12 tiles an object of size 3 may start from 0 to 9. The inner maximum keeps the range
        // valid for one larger than the farm.
        return std::clamp(tile, 0, std::max(ground->tiles() - size, 0));
    };
    finger->left = {held(under.x - finger->grip.x, f.sizeX), held(under.y - finger->grip.y, f.sizeY)};
    if (object.tile() == finger->left) return;
    object.moveTo(finger->left);
    fencesChanged = true;
}

void FarmFacade::touchEnded(const engine::Touch& touch) {
    if (!impl_->finger) return;
    // Taken out first, so that the touch is already over for the callbacks below.
    const Impl::Finger finger = *std::exchange(impl_->finger, std::nullopt);
    const Point onMap = impl_->camera.onMap(touch.now);
    const auto object = finger.object.lock();
    // Comes after a drag as well, since the object was told of the beginning.
    if (object && object->onTouchEnd) object->onTouchEnd(onMap);
    if (touch.dragged || finger.pickedUp || impl_->untouchable.isHeld()) return;
    const auto& game = FarmScriptProxy::shared();
    // Taps on the held object don't select a tile. Other taps send one like "5_7", even when an
    // object was hit too.
    if (!object || object != impl_->picked.lock()) {
        const TilePosition tile = tileAt(onMap);
        game.send(FarmScriptProxy::SELECT_FARM_TILE, std::to_string(tile.x) + "_" + std::to_string(tile.y));
    }
    const auto pet = finger.balloon.lock();
    const std::shared_ptr<MapObject> tapped = pet ? pet : object;
    // The tap has done what the arrow asked for, so its object loses the priority in `pointedAt`.
    if (tapped == impl_->pointed.lock()) impl_->pointedUntil = 0;
    if (pet && impl_->onBalloon && impl_->onBalloon(pet->key)) return;
    // The callbacks above may have removed the object.
    if (!tapped || !tapped->parent() || !tapped->inReach()) return;
    const std::string text = tapped->tapText();
    if (!text.empty()) game.send(FarmScriptProxy::SELECT_FARM_OBJECT, text);
}

void FarmFacade::touchCancelled(const engine::Touch& touch) {
    if (!impl_->finger) return;
    // The object still learns that the touch is over, but no tap is sent.
    const auto object = std::exchange(impl_->finger, std::nullopt)->object.lock();
    if (object && object->onTouchEnd) object->onTouchEnd(impl_->camera.onMap(touch.now));
}

void FarmFacade::pinched(Point world, float factor) {
    if (impl_->untouchable.isHeld()) return;
    impl_->camera.letGo();
    impl_->camera.zoomAt(world, factor, getCitySize());
}

}
