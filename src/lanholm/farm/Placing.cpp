/*
 * Manages the one object in the player's hand and finds out which tiles are free. Picking up moves
 * the node from its layer into `hand`, and `putDown` returns it to the floor or the standing
 * layer. The hold is a weak pointer, so it lapses when the object is destroyed. The grid, the test
 * for placing and the search for an empty area all start from a fresh `occupied()`.
 */
#include "lanholm/farm/FarmImpl.h"

namespace Lanholm {

common::Placement FarmFacade::Impl::occupied() const {
    common::Placement placement(ground->tiles());
    const auto inPlay = picked.lock();
    const auto put = [&](const common::Id& id, const TiledObject& object) {
        // The held object must not block the tiles it stands on, and the ghost doesn't take up
        // any.
        if (id != GHOST && &object != inPlay.get()) placement.put(object.footprint(), object.layer);
    };
    for (const auto& [id, field] : fields) put(id, *field);
    for (const auto& [id, deco] : decos) put(id, *deco);
    return placement;
}

void FarmFacade::Impl::showCells() {
    hand->cells.reset();
    const auto object = picked.lock();
    if (!object || !cellsVisible) return;
    MapLayer::Cells cells{object->footprint(), {}};
    const common::Placement placement = occupied();
    const auto& f = cells.footprint;
    // Row by row: with a footprint at 4, 7 that is two tiles wide, tile 5, 8 lands at index 3.
    for (int y = f.y; y < f.y + f.sizeY; ++y) {
        for (int x = f.x; x < f.x + f.sizeX; ++x)
            cells.free.push_back(placement.isFree({x, y}, object->layer));
    }
    hand->cells = std::move(cells);
}

void FarmFacade::pickUpObject(const engine::NodePtr& object) {
    // This also switches dragging off, so `setPickUpObjectDragable` has to come after the pick-up.
    releasePickUpObject();
    const auto picked = std::dynamic_pointer_cast<TiledObject>(object);
    impl_->picked = picked;
    if (!picked) return;
    impl_->hand->add(picked);
    if (const auto deco = std::dynamic_pointer_cast<FarmDeco>(picked))
        deco->drawnElsewhere = deco->layer == common::Layer::FLOOR;
    // Lifting the finger that was down during the pick-up must not count as a tap.
    if (impl_->finger && impl_->finger->object.lock() == object) impl_->finger->pickedUp = true;
}

void FarmFacade::Impl::putDown() {
    const auto object = picked.lock();
    picked.reset();
    // An object that has left the hand in the meantime stays where it is.
    if (object && object->parent() == hand.get())
        (object->layer == common::Layer::FLOOR ? floor : engine::NodePtr(standing))->add(object);
}

void FarmFacade::setPickUpObjectDragable(bool on) { impl_->dragable = on; }

void FarmFacade::releasePickUpObject() {
    impl_->putDown();
    impl_->dragable = false;
    if (impl_->finger) impl_->finger->drags = false;
}

bool FarmFacade::isPickUpObjectPlaceable() const {
    const auto object = impl_->picked.lock();
    return !object || impl_->occupied().isFree(object->footprint(), object->layer);
}

void FarmFacade::setPickUpObjectGridVisible(bool on) { impl_->cellsVisible = on; }

TilePosition FarmFacade::getEmptyArea(TilePosition near, int sizeX, int sizeY, FarmPlaceType kind) const {
    const auto layer = kind == FARM_PLACE_TYPE_TILE ? common::Layer::FLOOR : common::Layer::STANDING;
    const common::Tile tile = impl_->occupied().getEmptyArea({near.x, near.y, sizeX, sizeY}, layer);
    return {tile.x, tile.y};
}

}
