/*
 * Tints each place that a wolf statue guards with a translucent yellow sprite. Turning the statue
 * changes which places these are, so setRotated() discards all the marks and lays them anew.
 */
#include "game/features/decorations/WolfGridArea.h"

#include "common/records/types/Deco.h"
#include "common/rules/Farms.h"
#include "engine/Sprite.h"
#include "lanholm/farm/FarmGeometry.h"

namespace game {

WolfGridArea::WolfGridArea(common::DecoType statue, bool rotated)
    : Node(Placing::ORIGIN)
    , statue_(std::move(statue)) {
    setId(ID);
    setRotated(rotated);
}

void WolfGridArea::setRotated(bool rotated) {
    removeAllChildren();
    for (const common::Tile& place : common::guardedPlaces(statue_, rotated)) {
        const auto cell = add(engine::make<engine::Sprite>("space.png"));
        // The middle of the upper edge, to match topCorner().
        cell->setAnchor({0.5f, 1});
        cell->setPosition(Lanholm::topCorner({place.x, place.y}));
        cell->setScale(2); // a field is two by two tiles
        cell->setColor({255, 255, 120});
        cell->setOpacity(100);
    }
}

}
