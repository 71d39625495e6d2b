#include "engine/Touch.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/farm/FarmInside.h"

#include <ranges>

namespace Lanholm {

using engine::Point;

namespace {

constexpr float THUMB = 22; // points on the screen, from its middle to its edge

std::shared_ptr<MapObject> frontmostAt(Point onMap, const engine::Node& layer) {
    for (const engine::NodePtr& child : layer.children() | std::views::reverse) {
        const auto object = std::dynamic_pointer_cast<MapObject>(child);
        if (object && object->inReach() && object->covers(onMap)) return object;
    }
    return nullptr;
}

}

// What a finger means there. What was picked up comes first: the player has it in hand. Where nothing
// stands, it means the sheep beside it, which are small and walk about.
std::shared_ptr<MapObject> FarmFacade::Inside::objectAt(Point onMap) const {
    const auto inHand = picked.lock();
    if (inHand && inHand->inReach() && inHand->covers(onMap)) return inHand;
    if (const auto object = frontmostAt(onMap, *standing)) return object;
    if (const auto pet = petNear(onMap)) return pet;
    return frontmostAt(onMap, *floor);
}

std::shared_ptr<FarmPet> FarmFacade::Inside::petNear(Point onMap) const {
    std::shared_ptr<FarmPet> nearest;
    float reach = THUMB / camera.zoom();
    for (const auto& [key, pet] : pets) {
        const float distance = (pet->heart() - onMap).length();
        if (distance >= reach || !pet->inReach()) continue;
        reach = distance;
        nearest = pet;
    }
    return nearest;
}

bool FarmFacade::takesTouch(Point) const { return in_->touchable; }

std::shared_ptr<FarmPet> FarmFacade::Inside::balloonAt(Point onMap) const {
    std::shared_ptr<FarmPet> inFront;
    for (const auto& [key, pet] : pets) {
        if (!pet->inReach() || !pet->balloonCovers(onMap)) continue;
        if (!inFront || pet->depth() < inFront->depth()) inFront = pet;
    }
    return inFront;
}

std::string FarmFacade::getTapTextAt(Point world) const {
    const Point onMap = in_->camera.onMap(world);
    if (const auto pet = in_->balloonAt(onMap)) return pet->tapText();
    const auto object = in_->objectAt(onMap);
    return object ? object->tapText() : "";
}

void FarmFacade::touchBegan(const engine::Touch& touch) {
    Inside::Finger finger;
    const Point onMap = in_->camera.onMap(touch.now);
    finger.balloon = in_->balloonAt(onMap);
    const auto object = in_->objectAt(onMap);
    if (finger.balloon.expired()) finger.object = object;
    in_->finger = finger;
    if (object && finger.balloon.expired() && object->onTouchBegin) object->onTouchBegin(onMap);
}

void FarmFacade::touchMoved(const engine::Touch& touch) {
    if (!in_->finger || !touch.dragged) return;
    Inside::Finger& finger = *in_->finger;
    const Point onMap = in_->camera.onMap(touch.now);
    const auto object = std::dynamic_pointer_cast<TiledObject>(finger.object.lock());
    if (!finger.moved) {
        finger.moved = true;
        if (object && object == in_->picked.lock() && in_->dragable) {
            finger.drags = true;
            finger.left = object->tile();
            const TilePosition under = tileAt(in_->camera.onMap(touch.start));
            finger.grip = {under.x - finger.left.x, under.y - finger.left.y};
        }
        if (object && object->onTouchMove) object->onTouchMove(onMap);
        if (!in_->finger) return;
    }
    if (in_->finger->drags) {
        if (object && object->parent()) in_->drag(*object, tileAt(onMap));
        return;
    }
    in_->camera.letGo();
    in_->camera.pan(touch.now - touch.previous, getCitySize());
}

// From tile to tile, inside the farm. When the game has moved the object meanwhile, it goes on from there.
void FarmFacade::Inside::drag(TiledObject& object, TilePosition under) {
    if (object.tile() != finger->left) finger->grip = {under.x - object.tile().x, under.y - object.tile().y};
    const common::Footprint& f = object.footprint();
    const auto held = [&](int tile, int size) {
        return std::clamp(tile, 0, std::max(ground->tiles() - size, 0));
    };
    finger->left = {held(under.x - finger->grip.x, f.sizeX), held(under.y - finger->grip.y, f.sizeY)};
    if (object.tile() == finger->left) return;
    object.moveTo(finger->left);
    fencesChanged = true;
}

void FarmFacade::touchEnded(const engine::Touch& touch) {
    if (!in_->finger) return;
    const Inside::Finger finger = *std::exchange(in_->finger, std::nullopt);
    const Point onMap = in_->camera.onMap(touch.now);
    const auto object = finger.object.lock();
    if (object && object->onTouchEnd) object->onTouchEnd(onMap);
    if (touch.dragged || finger.pickedUp || !in_->touchable) return;
    if (const auto pet = finger.balloon.lock()) {
        if (in_->onBalloon) in_->onBalloon(pet->key);
    } else if (object && object->parent() && object->inReach()) {
        const std::string text = object->tapText();
        if (!text.empty()) FarmScriptProxy::shared().send(SELECT_FARM_OBJECT, text);
    }
}

void FarmFacade::touchCancelled(const engine::Touch& touch) {
    if (!in_->finger) return;
    const auto object = std::exchange(in_->finger, std::nullopt)->object.lock();
    if (object && object->onTouchEnd) object->onTouchEnd(in_->camera.onMap(touch.now));
}

void FarmFacade::pinched(Point world, float factor) {
    if (!in_->touchable) return;
    in_->camera.letGo();
    in_->camera.zoomAt(world, factor, getCitySize());
}

}
