/*
 * Shows one decoration as a still picture, an animation, a fence of posts and rails, or a building
 * site. `choosePicture` rebuilds `stills_` from the rotation, the joined neighbours and the
 * building sign, so the setters that change these call it. The stills also give the height and
 * what Outline and Backing draw, even while an animation is shown in their place.
 */
#include "lanholm/farm/FarmDeco.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "lanholm/pim/PimObject.h"

namespace Lanholm {

namespace {

common::Footprint footprintOf(const NewDeco& deco) {
    // Rotation swaps the sides: 2 by 3 tiles become 3 by 2.
    return {deco.tile.x, deco.tile.y, deco.rotated ? deco.sizeY : deco.sizeX,
            deco.rotated ? deco.sizeX : deco.sizeY};
}

// The border of a decoration's tiles, with a faint figure if the decoration itself is hardly visible.
class Outline : public engine::Node {
public:
    Outline()
        : Node(Placing::ORIGIN) {}

protected:
    void draw(engine::Canvas& canvas) override {
        // The cast needs no check, because `show` adds this node to a FarmDeco only.
        const auto& deco = static_cast<const FarmDeco&>(*parent());
        const common::Footprint& f = deco.footprint();
        const auto border = corners(0, 0, static_cast<float>(f.sizeX), static_cast<float>(f.sizeY));
        canvas.fill(border, {255, 244, 214, 70});
        const std::array closed{border[0], border[1], border[2], border[3], border[0]};
        canvas.line(closed, 2, {255, 251, 234, 230});
        // Above an opacity of 100 the border is enough; from 100 down the figure is drawn too, at
        // 110.
        if (deco.opacity() > 100) return;
        const engine::Canvas::Scope faint(canvas, {}, 110);
        deco.drawFigure(canvas);
    }
};

// The shape of a dimmed decoration in pale green, behind it: no fence or tree shows through.
class Backing : public engine::Node {
public:
    Backing()
        : Node(Placing::ORIGIN) {}

protected:
    void draw(engine::Canvas& canvas) override { static_cast<const FarmDeco&>(*parent()).drawShape(canvas); }
};

// Adds or removes an Outline or a Backing.
template <class Child> void show(FarmDeco& deco, std::weak_ptr<engine::Node>& known, bool on, int z) {
    // The weak pointer doubles as the on/off state: it expires once the removed child is
    // destroyed.
    const engine::NodePtr child = known.lock();
    if (on == (child != nullptr)) return;
    if (child) return child->removeFromParent();
    known = deco.add(engine::make<Child>(), z);
}

}

// The footprint comes in already turned, so `rotated_` is only recorded here and `setRotated`
// swaps the sides on later changes.
FarmDeco::FarmDeco(const NewDeco& deco, const Looks& looks)
    : TiledObject(footprintOf(deco),
                  deco.attribute == FARM_DECO_ATTRIBUTE_TILE ? common::Layer::FLOOR : common::Layer::STANDING)
    , id(deco.decoId)
    , fence(deco.attribute == FARM_DECO_ATTRIBUTE_FENCE)
    , looks_(looks)
    , look_(looks.deco(deco.decoTypeId))
    , rotated_(deco.rotated) {
    if (look_.picture.ends_with(".pim")) {
        figure_ = add(PimObject::create(look_.picture));
        figure_->playLoop();
    }
    choosePicture();
}

std::string FarmDeco::tapText() const {
    return id == GHOST ? "" : std::to_string(FARM_OBJECT_DECO) + "_" + id.text();
}

void FarmDeco::setRotated(bool on) {
    // Without this check a repeated call would swap the sides back.
    if (rotated_ == on) return;
    rotated_ = on;
    std::swap(footprint_.sizeX, footprint_.sizeY);
    choosePicture();
}

void FarmDeco::join(int neighbours) {
    if (joined_ == neighbours) return;
    joined_ = neighbours;
    choosePicture();
}

// A building sign takes precedence over a fence, and a fence over the plain still.
void FarmDeco::choosePicture() {
    stills_.clear();
    if (figure_) {
        // The animation is mirrored by its own scale, the stills by the scope in `drawFigure`.
        figure_->setScale(rotated_ ? -1.0f : 1.0f, 1);
        figure_->setVisible(!hammer_.lock());
    }
    if (hammer_.lock()) {
        // The site goes by the longer side, up to 4: 2 by 6 tiles use "farm/site_4".
        const int longer = std::max(footprint_.sizeX, footprint_.sizeY);
        stills_ = {Still::of("farm/site_" + std::to_string(std::clamp(longer, 1, 4)), looks_)};
    } else if (fence) {
        stills_ = {Still::of(look_.picture + "_post", looks_)};
        // The two bits are tested separately, so a corner piece can have both rails.
        if (joined_ & JOINS_X) stills_.push_back(Still::of(look_.picture + "_rail_x", looks_));
        if (joined_ & JOINS_Y) stills_.push_back(Still::of(look_.picture + "_rail_y", looks_));
    } else {
        // An animated decoration has a still of the same name too: taps, Outline and Backing go by that.
        stills_ = {Still::of(look_.picture.substr(0, look_.picture.rfind(".pim")), looks_)};
    }
}

void FarmDeco::setBuildState(DecoBuildState state) {
    const bool building = state == DECO_BUILD_STATE_BUILDING;
    const auto sign = hammer_.lock();
    if (building == (sign != nullptr)) return;
    if (sign) {
        sign->removeFromParent();
        // `sign` still keeps the node alive here, so without the reset `choosePicture` would find
        // the sign and draw the site again.
        hammer_.reset();
    } else {
        const auto hammer = add(PimObject::create("farm/building_sign.pim"));
        hammer->setPosition(middle({0, 0, footprint_.sizeX, footprint_.sizeY}));
        hammer->playLoop();
        hammer_ = hammer;
    }
    choosePicture();
}

void FarmDeco::setEffect(DecoEffect effect) {
    // Effects other than magic pass an empty name. The place is the middle of the tiles, relative
    // to the decoration.
    showEffect(effect == DECO_EFFECT_ANIMATION_MAGIC ? "magic" : "",
               middle({0, 0, footprint_.sizeX, footprint_.sizeY}));
}

void FarmDeco::showOutline(bool on) { show<Outline>(*this, outline_, on, 0); }
void FarmDeco::showBacking(bool on) { show<Backing>(*this, backing_, on, -1); }

void FarmDeco::setOpacity(int opacity) {
    TiledObject::setOpacity(opacity);
    if (figure_) figure_->setOpacity(opacity);
    // The sign is held weakly and exists only while building, so it has to be looked up each time.
    if (const auto sign = hammer_.lock()) sign->setOpacity(opacity);
}

void FarmDeco::setColor(engine::Color tint) {
    TiledObject::setColor(tint);
    // Only the animation gets the tint as well; the building sign is left as it is.
    if (figure_) figure_->setColor(tint);
}

std::optional<engine::Transform> FarmDeco::seat() const {
    const auto place = figure_ ? figure_->placeOf("rider") : std::nullopt;
    if (!place || !rotated_) return place;
    // Mirrors the seat along with the figure: a rider at x 12 moves to -12. Without a figure or a
    // "rider" place there is no seat.
    return engine::Transform{-1, 0, 0, 1, 0, 0} * *place;
}

void FarmDeco::addLamps(std::vector<Looks::Lamp>& onMap) const {
    // A hidden decoration or a building site gives no light.
    if (!visible() || hammer_.lock()) return;
    // Lamp places are relative to the decoration, so x is mirrored before the position is added:
    // at position x 100, a lamp at 10 shines at 110, or at 90 when rotated.
    for (const Looks::Lamp& lamp : look_.lamps)
        onMap.push_back(
            {position() + engine::Point{rotated_ ? -lamp.at.x : lamp.at.x, lamp.at.y}, lamp.size});
}

float FarmDeco::height() const {
    // Something fully transparent counts as having no height, though its stills remain.
    if (opacity() == 0) return 0;
    float height = 0;
    for (const Still& still : stills_) height = std::max(height, still.height());
    return height;
}

void FarmDeco::drawFigure(engine::Canvas& canvas) const {
    // Mirrors about the decoration's origin, so that the stills' offsets are flipped along with
    // their pictures.
    const engine::Canvas::Scope turned(canvas, {mirrored() ? -1.0f : 1.0f, 0, 0, 1, 0, 0});
    for (const Still& still : stills_) still.draw(canvas, color());
}

void FarmDeco::drawShape(engine::Canvas& canvas) const {
    const engine::Canvas::Scope turned(canvas, {mirrored() ? -1.0f : 1.0f, 0, 0, 1, 0, 0});
    // Draws another version of each picture, found by a suffix to its key, at the same offset so
    // that it coincides with the original.
    for (const Still& still : stills_)
        Still{engine::pictures().get(still.picture->key() + "?*>#b5e68a"), still.at}.draw(canvas, color());
}

void FarmDeco::draw(engine::Canvas& canvas) {
    // A visible animation is a child that draws itself, and its still would double it. During
    // building it is hidden, so the site's still is drawn here.
    const bool animated = figure_ && figure_->visible();
    if (!drawnElsewhere && !animated) drawFigure(canvas);
}

}
