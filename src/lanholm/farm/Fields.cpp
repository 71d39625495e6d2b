/*
 * Passes orders for fields on to the FarmField nodes, looked up by id. impl_->fields and the
 * standing layer both hold a field, so adding and removing must deal with both. An id without a
 * field is no error: setters do nothing, and getters return nullptr or nullopt.
 */
#include "lanholm/farm/FarmImpl.h"

namespace Lanholm {

void FarmFacade::addSlot(const FieldId& id, TilePosition tile, FieldType type) {
    // An id may be added again. Without this the old field would lose its entry but stay in the
    // standing layer.
    removeSlot(id);
    impl_->fields[id] = impl_->standing->add(engine::make<FarmField>(id, tile, type, impl_->looks));
}

void FarmFacade::removeSlot(const FieldId& id) {
    const auto field = impl_->fields.find(id);
    if (field == impl_->fields.end()) return;
    // Holds the field alive after its entry is erased, until forget is done with it.
    const auto kept = field->second;
    impl_->fields.erase(field);
    impl_->forget(*kept);
}

// The key is copied because removeSlot erases the entry that owns it.
void FarmFacade::removeAllSlot() {
    while (!impl_->fields.empty()) removeSlot(FieldId(impl_->fields.begin()->first));
}

FarmObjectPtr FarmFacade::getSlot(const FieldId& id) const {
    const auto field = impl_->fields.find(id);
    return field == impl_->fields.end() ? nullptr : field->second;
}

std::optional<TilePosition> FarmFacade::getPlantPosition(const FieldId& id) const {
    const FarmField* field = impl_->field(id);
    return field ? std::optional(field->tile()) : std::nullopt;
}

void FarmFacade::setPlantPosition(const FieldId& id, TilePosition tile) {
    if (FarmField* field = impl_->field(id)) field->moveTo(tile);
}

std::optional<engine::Point> FarmFacade::getPlantPoint(const FieldId& id) const {
    const FarmField* field = impl_->field(id);
    return field ? std::optional(middle(field->footprint())) : std::nullopt;
}

void FarmFacade::setPlantType(const FieldId& id, const common::Id& cropTypeId) {
    if (FarmField* field = impl_->field(id)) field->setCrop(cropTypeId);
}

void FarmFacade::setPlantState(const FieldId& id, PlantState state) {
    if (FarmField* field = impl_->field(id)) field->setState(state);
}

void FarmFacade::setPlantEffectAnimationType(const FieldId& id, PlantEffect effect) {
    if (FarmField* field = impl_->field(id)) field->setEffect(effect);
}

void FarmFacade::setPlantTouchable(const FieldId& id, bool on) {
    if (FarmField* field = impl_->field(id)) field->touchable = on;
}

void FarmFacade::setSlotVisible(bool on) {
    // Applies to the fields present at the time of the call.
    for (const auto& [id, field] : impl_->fields) field->setVisible(on);
}

}
