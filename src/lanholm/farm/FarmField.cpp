#include "lanholm/farm/FarmField.h"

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
    const Node* balloon = findChild(FarmFacade::FIELD_BALLOON);
    if (!balloon || !balloon->visible()) return false;
    const engine::Point p = onMap - position() - balloon->position();
    return std::abs(p.x) < 18 && p.y > 44 && p.y < 82;
}

// Half a tile of the crop leaves the middle of the field behind it free.
float FarmField::height() const { return crop_.picture ? TILE.height / 2 : 0; }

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
