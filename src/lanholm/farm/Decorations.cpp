/*
 * Adds, finds, changes and removes the farm's decorations by id. `impl_->decos` holds them, and
 * each is also a child of either the floor or the standing layer. The setters do nothing for an
 * unknown id. Adding, moving or removing a decoration sets `fencesChanged`, because the
 * connections that `joinFences` works out may then be out of date.
 */
#include "lanholm/farm/FarmImpl.h"

namespace Lanholm {

void FarmFacade::addDeco(const NewDeco& deco) {
    // An older decoration with this id has to go first: overwriting its entry would leave its node
    // in the layer.
    removeDeco(deco.decoId);
    const auto object = engine::make<FarmDeco>(deco, impl_->looks);
    const bool flat = object->layer == common::Layer::FLOOR;
    impl_->decos[deco.decoId] = (flat ? impl_->floor : engine::NodePtr(impl_->standing))->add(object);
    impl_->fencesChanged = true;
}

void FarmFacade::removeDeco(const DecoId& id) {
    const auto deco = impl_->decos.find(id);
    if (deco == impl_->decos.end()) return;
    // Keeps the decoration alive after its entry is erased, because `forget` still needs it.
    const auto kept = deco->second;
    impl_->decos.erase(deco);
    impl_->fencesChanged = true;
    impl_->forget(*kept);
}

// The id is copied because `removeDeco` erases the entry that holds it.
void FarmFacade::removeAllDeco() {
    while (!impl_->decos.empty()) removeDeco(DecoId(impl_->decos.begin()->first));
}

FarmObjectPtr FarmFacade::getDeco(const DecoId& id) const {
    const auto deco = impl_->decos.find(id);
    return deco == impl_->decos.end() ? nullptr : deco->second;
}

std::optional<TilePosition> FarmFacade::getDecoPosition(const DecoId& id) const {
    const FarmDeco* deco = impl_->deco(id);
    return deco ? std::optional(deco->tile()) : std::nullopt;
}

void FarmFacade::setDecoPosition(const DecoId& id, TilePosition tile) {
    FarmDeco* deco = impl_->deco(id);
    if (!deco) return;
    deco->moveTo(tile);
    impl_->fencesChanged = true;
}

void FarmFacade::setDecoRotate(const DecoId& id, bool rotated) {
    if (FarmDeco* deco = impl_->deco(id)) deco->setRotated(rotated);
}

void FarmFacade::setDecoBuildState(const DecoId& id, DecoBuildState state) {
    if (FarmDeco* deco = impl_->deco(id)) deco->setBuildState(state);
}

std::shared_ptr<PimObject> FarmFacade::getDecoBuildingSign(const DecoId& id) const {
    const FarmDeco* deco = impl_->deco(id);
    return deco ? deco->buildingSign() : nullptr;
}

void FarmFacade::setDecoEffectAnimationType(const DecoId& id, DecoEffect effect) {
    if (FarmDeco* deco = impl_->deco(id)) deco->setEffect(effect);
}

void FarmFacade::setDecoVisible(const DecoId& id, bool on) {
    if (FarmDeco* deco = impl_->deco(id)) deco->setVisible(on);
}

void FarmFacade::setDecoTouchable(const DecoId& id, bool on) {
    if (FarmDeco* deco = impl_->deco(id)) deco->touchable = on;
}

void FarmFacade::setDecoShowOutline(const DecoId& id, bool on) {
    if (FarmDeco* deco = impl_->deco(id)) deco->showOutline(on);
}

void FarmFacade::setDecoShowBacking(const DecoId& id, bool on) {
    if (FarmDeco* deco = impl_->deco(id)) deco->showBacking(on);
}

// Connects each fence piece to its neighbours of the same type.
void FarmFacade::Impl::joinFences() {
    // Indexes the fences by tile. The values point to the decorations' own kinds, so `decos` must
    // not change while this map is in use.
    std::map<std::pair<int, int>, const std::string*> fences;
    for (const auto& [id, deco] : decos) {
        if (deco->fence) fences[{deco->tile().x, deco->tile().y}] = &deco->kind();
    }
    // Needs a second pass, since a neighbour may come later in the order of ids.
    for (const auto& [id, deco] : decos) {
        if (!deco->fence) continue;
        const auto joins = [&](int x, int y) {
            const auto next = fences.find({deco->tile().x + x, deco->tile().y + y});
            return next != fences.end() && *next->second == deco->kind();
        };
        // Each piece looks only towards higher x and y, so that a connection belongs to one piece.
        // Of two like fences at (3, 5) and (4, 5), the first gets JOINS_X and the second nothing
        // from this pair.
        deco->join((joins(1, 0) ? FarmDeco::JOINS_X : 0) | (joins(0, 1) ? FarmDeco::JOINS_Y : 0));
    }
}

}
