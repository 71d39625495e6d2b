#include "lanholm/farm/FarmInside.h"

namespace Lanholm {

void FarmFacade::addSlot(const FieldId& id, TilePosition tile, FieldType type) {
    removeSlot(id);
    in_->fields[id] = in_->standing->add(engine::make<FarmField>(id, tile, type, in_->looks));
}

void FarmFacade::removeSlot(const FieldId& id) {
    const auto field = in_->fields.find(id);
    if (field == in_->fields.end()) return;
    const auto kept = field->second;
    in_->fields.erase(field);
    in_->forget(*kept);
}

void FarmFacade::removeAllSlot() {
    while (!in_->fields.empty()) removeSlot(FieldId(in_->fields.begin()->first));
}

FarmObjectPtr FarmFacade::getSlot(const FieldId& id) const {
    const auto field = in_->fields.find(id);
    return field == in_->fields.end() ? nullptr : field->second;
}

std::optional<TilePosition> FarmFacade::getPlantPosition(const FieldId& id) const {
    const FarmField* field = in_->field(id);
    return field ? std::optional(field->tile()) : std::nullopt;
}

void FarmFacade::setPlantPosition(const FieldId& id, TilePosition tile) {
    if (FarmField* field = in_->field(id)) field->moveTo(tile);
}

std::optional<engine::Point> FarmFacade::getPlantPoint(const FieldId& id) const {
    const FarmField* field = in_->field(id);
    return field ? std::optional(middle(field->footprint())) : std::nullopt;
}

void FarmFacade::setPlantType(const FieldId& id, const common::Id& cropTypeId) {
    if (FarmField* field = in_->field(id)) field->setCrop(cropTypeId);
}

void FarmFacade::setPlantState(const FieldId& id, PlantState state) {
    if (FarmField* field = in_->field(id)) field->setState(state);
}

void FarmFacade::setPlantEffectAnimationType(const FieldId& id, PlantEffect effect) {
    if (FarmField* field = in_->field(id)) field->setEffect(effect);
}

void FarmFacade::setPlantTouchable(const FieldId& id, bool on) {
    if (FarmField* field = in_->field(id)) field->touchable = on;
}

void FarmFacade::setSlotVisible(bool on) {
    for (const auto& [id, field] : in_->fields) field->setVisible(on);
}

}
