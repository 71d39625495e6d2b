#include "game/features/decorations/WolfGridArea.h"

#include "common/rules/Farms.h"
#include "engine/Sprite.h"
#include "lanholm/farm/FarmGeometry.h"

namespace game {

engine::NodePtr newWolfGridArea(const common::DecoType& statue, bool rotated) {
    const auto area = engine::make<engine::Node>(engine::Node::Placing::ORIGIN);
    for (const common::Tile& place : common::guardedPlaces(statue, rotated)) {
        const auto cell = area->add(engine::make<engine::Sprite>("space.png"));
        cell->setAnchor({0.5f, 1});
        cell->setPosition(Lanholm::topCorner({place.x, place.y}));
        cell->setScale(2); // a field is two by two tiles
        cell->setColor({255, 255, 120});
        cell->setOpacity(100);
    }
    return area;
}

}
