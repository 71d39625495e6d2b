#include "lanholm/farm/FarmInside.h"

namespace Lanholm {

void FarmFacade::addDeco(const NewDeco& deco) {
    removeDeco(deco.decoId);
    const auto object = engine::make<FarmDeco>(deco, in_->looks);
    const bool flat = object->layer == common::Layer::FLOOR;
    in_->decos[deco.decoId] = (flat ? in_->floor : engine::NodePtr(in_->standing))->add(object);
    in_->fencesChanged = true;
}

void FarmFacade::removeDeco(const DecoId& id) {
    const auto deco = in_->decos.find(id);
    if (deco == in_->decos.end()) return;
    const auto kept = deco->second;
    in_->decos.erase(deco);
    in_->fencesChanged = true;
    in_->forget(*kept);
}

void FarmFacade::removeAllDeco() {
    while (!in_->decos.empty()) removeDeco(DecoId(in_->decos.begin()->first));
}

FarmObjectPtr FarmFacade::getDeco(const DecoId& id) const {
    const auto deco = in_->decos.find(id);
    return deco == in_->decos.end() ? nullptr : deco->second;
}

std::optional<TilePosition> FarmFacade::getDecoPosition(const DecoId& id) const {
    const FarmDeco* deco = in_->deco(id);
    return deco ? std::optional(deco->tile()) : std::nullopt;
}

void FarmFacade::setDecoPosition(const DecoId& id, TilePosition tile) {
    FarmDeco* deco = in_->deco(id);
    if (!deco) return;
    deco->moveTo(tile);
    in_->fencesChanged = true;
}

void FarmFacade::setDecoRotate(const DecoId& id, bool rotated) {
    if (FarmDeco* deco = in_->deco(id)) deco->setRotated(rotated);
}

void FarmFacade::setDecoBuildState(const DecoId& id, DecoBuildState state) {
    if (FarmDeco* deco = in_->deco(id)) deco->setBuildState(state);
}

std::shared_ptr<PimObject> FarmFacade::getDecoBuildingSign(const DecoId& id) const {
    const FarmDeco* deco = in_->deco(id);
    return deco ? deco->buildingSign() : nullptr;
}

void FarmFacade::setDecoEffectAnimationType(const DecoId& id, DecoEffect effect) {
    if (FarmDeco* deco = in_->deco(id)) deco->setEffect(effect);
}

void FarmFacade::setDecoVisible(const DecoId& id, bool on) {
    if (FarmDeco* deco = in_->deco(id)) deco->setVisible(on);
}

void FarmFacade::setDecoTouchable(const DecoId& id, bool on) {
    if (FarmDeco* deco = in_->deco(id)) deco->touchable = on;
}

void FarmFacade::setDecoShowOutline(const DecoId& id, bool on) {
    if (FarmDeco* deco = in_->deco(id)) deco->showOutline(on);
}

// Each piece of fence reaches out to the next ones of its kind.
void FarmFacade::Inside::joinFences() {
    std::map<std::pair<int, int>, const std::string*> fences;
    for (const auto& [id, deco] : decos) {
        if (deco->fence) fences[{deco->tile().x, deco->tile().y}] = &deco->kind();
    }
    for (const auto& [id, deco] : decos) {
        if (!deco->fence) continue;
        const auto joins = [&](int x, int y) {
            const auto next = fences.find({deco->tile().x + x, deco->tile().y + y});
            return next != fences.end() && *next->second == deco->kind();
        };
        deco->join((joins(1, 0) ? FarmDeco::JOINS_X : 0) | (joins(0, 1) ? FarmDeco::JOINS_Y : 0));
    }
}

}
