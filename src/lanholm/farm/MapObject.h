#pragma once
#include "common/Token.h"
#include "engine/Pictures.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/farm/FarmGeometry.h"
#include "lanholm/farm/Looks.h"

namespace Lanholm {

// The farm view's internal interface of a map object, beyond the public FarmObject.
class MapObject : public FarmObject {
public:
    virtual std::string tapText() const = 0;            // empty for the ghost, which reports no taps
    virtual bool covers(engine::Point onMap) const = 0; // hit test
    bool signCovers(engine::Point onMap) const;
    [[nodiscard]] common::Token hideSign() const;
    // The sort key: what stands lower on the screen is in front.
    virtual float depth() const { return position().y; }
    bool inReach() const { return touchable && visible(); }

    bool touchable = true;
    using FarmObject::onTouchBegin;
    using FarmObject::onTouchEnd;
    using FarmObject::onTouchMove;

protected:
    // Plays "farm/effect/NAME.pim" over the object until it is removed.
    std::shared_ptr<PimObject> addEffect(const std::string& name, engine::Point at = {});
    // The same until the next call; an empty name for none.
    void showEffect(const std::string& name, engine::Point at = {});

private:
    std::weak_ptr<Node> effect_;
};

// A static picture, drawn with the top corner of its tiles at the origin.
struct Still {
    engine::PicturePtr picture;
    engine::Point at; // its lower-left corner

    static Still of(const std::string& key, const Looks& looks);
    float height() const { return picture ? at.y + picture->size().height : 0; } // above the top corner
    void draw(engine::Canvas& canvas, engine::Color tint) const;
};

// A field or decoration: covers whole tiles.
class TiledObject : public MapObject {
public:
    TiledObject(const common::Footprint& place, common::Layer onLayer)
        : layer(onLayer)
        , footprint_(place) {
        setPosition(topCorner(place));
    }

    const common::Footprint& footprint() const { return footprint_; }
    TilePosition tile() const { return {footprint_.x, footprint_.y}; }
    virtual void moveTo(TilePosition tile) {
        footprint_.x = tile.x;
        footprint_.y = tile.y;
        setPosition(topCorner(footprint_));
    }

    float depth() const override { return position().y - toMiddle(); }
    float flatMiddle() const override {
        return height() <= TILE.height / 2 || layer == common::Layer::FLOOR ? toMiddle() : 0;
    }
    // On its tiles, or on what rises from them.
    bool covers(engine::Point onMap) const override;
    virtual float height() const { return 0; } // how far its figure rises above the top corner

    const common::Layer layer;

protected:
    common::Footprint footprint_;

private:
    float toMiddle() const { return topCorner(footprint_).y - middle(footprint_).y; }
};

}
