#include "lanholm/farm/FarmField.h"

#include "lanholm/pim/PimObject.h"

namespace Lanholm {

FarmField::FarmField(FieldId id, TilePosition tile, FieldType type, const Looks& looks)
    : TiledObject({tile.x, tile.y, 2, 2}, common::Layer::STANDING)
    , id_(std::move(id))
    , looks_(looks)
    , soil_(Still::of(type == FIELD_CANDY ? "farm/soil_candy" : "farm/soil_gold", looks)) {}

std::string FarmField::tapText() const {
    return id_ == GHOST ? "" : std::to_string(FARM_OBJECT_SLOT) + "_" + id_.text();
}

bool FarmField::covers(engine::Point onMap) const {
    if (TiledObject::covers(onMap)) return true;
    const auto* balloon = dynamic_cast<const PimObject*>(findChild(FarmFacade::FIELD_BALLOON));
    if (!balloon || !balloon->visible()) return false;
    const auto [origin, size] = balloon->getBoundary();
    const engine::Point p = onMap - position() - balloon->position();
    return p.x >= origin.x && p.x <= origin.x + size.width && -p.y >= origin.y &&
           -p.y <= origin.y + size.height;
}

void FarmField::setCrop(const common::Id& cropTypeId) {
    cropTypeId_ = cropTypeId;
    chooseCrop();
}

void FarmField::setState(PlantState state) {
    state_ = state;
    chooseCrop();
}

void FarmField::chooseCrop() {
    static constexpr const char* AGES[] = {"_1", "_2", "_3", "_ripe"};
    crop_ = {};
    if (state_ == PLANT_STATE_WITHERED) {
        crop_ = Still::of("farm/crop/withered", looks_);
    } else if (state_ == PLANT_STATE_DONE) {
        crop_ = Still::of("farm/crop/eaten", looks_);
    } else if (state_ != PLANT_STATE_EMPTY && cropTypeId_) {
        crop_ = Still::of("farm/crop/" + cropTypeId_->text() + AGES[state_ - PLANT_STATE_GROW_1], looks_);
    }
}

void FarmField::setEffect(PlantEffect effect) {
    static constexpr const char* FILES[] = {"", "field_magic", "field_harvest", "field_clean", "field_plow"};
    showEffect(FILES[effect], {0, -TILE.height});
}

void FarmField::drawSoil(engine::Canvas& canvas) const { soil_.draw(canvas, color()); }
void FarmField::draw(engine::Canvas& canvas) { crop_.draw(canvas, color()); }

}
