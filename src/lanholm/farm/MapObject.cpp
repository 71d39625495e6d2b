/*
 * Holds what map objects share: looping effects, the sign above them, still pictures and the hit
 * test on tiles. Signs and effects are kept by weak reference, so each use first checks that they
 * still exist.
 */
#include "lanholm/farm/MapObject.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "lanholm/pim/PimObject.h"

namespace Lanholm {

std::shared_ptr<PimObject> MapObject::addEffect(const std::string& name, engine::Point at) {
    const auto effect = add(PimObject::create("farm/effect/" + name + ".pim"), 1);
    effect->setPosition(at);
    effect->playLoop();
    return effect;
}

void FarmObject::setSign(const engine::NodePtr& sign) { sign_ = std::dynamic_pointer_cast<PimObject>(sign); }

bool MapObject::signCovers(engine::Point onMap) const {
    const auto sign = sign_.lock();
    // A sign scaled to zero width has no inverse transform to test with.
    if (!sign || !sign->visible() || sign->scaleX() == 0) return false;
    return sign->covers(sign->toParent().inverse() * (onMap - position()));
}

common::Token MapObject::hideSign() const {
    const auto sign = sign_.lock();
    // A sign that is hidden already gives an empty token, so that only the one who hid it shows it
    // again.
    if (!sign || !sign->visible()) return {};
    sign->setVisible(false);
    return common::onRelease([sign = sign_] {
        if (const auto shown = sign.lock()) shown->setVisible(true);
    });
}

void MapObject::showEffect(const std::string& name, engine::Point at) {
    if (const auto old = effect_.lock()) old->removeFromParent();
    if (!name.empty()) effect_ = addEffect(name, at);
}

Still Still::of(const std::string& key, const Looks& looks) {
    const engine::PicturePtr picture = engine::pictures().get(key);
    const engine::Point ground = looks.ground(key);
    // The anchor counts down from the upper edge, the place up from the lower one: anchor (40, 10)
    // in a picture 80 high gives (-40, -70), and height() is then 10.
    return {picture, {-ground.x, ground.y - picture->size().height}};
}

void Still::draw(engine::Canvas& canvas, engine::Color tint) const {
    if (picture) canvas.draw(*picture, at, tint);
}

bool TiledObject::covers(engine::Point onMap) const {
    const float step = TILE.height / 2;
    // Looks for a footprint tile straight below the point, in steps of half a tile's height up to
    // the figure's height. A flat object gets one test, at the point itself.
    for (float up = 0; up <= std::max(height(), 0.0f); up += step) {
        if (contains(footprint_, tileAt({onMap.x, onMap.y - up}))) return true;
    }
    return false;
}

}
