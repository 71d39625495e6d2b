#include "lanholm/farm/FarmField.h"

#include "engine/Action.h"
#include "engine/Sprite.h"

namespace Lanholm {

FarmField::FarmField(FieldId id, TilePosition tile, FieldType type, const Looks& looks)
    : TiledObject({tile.x, tile.y, 2, 2}, common::Layer::STANDING)
    , id_(std::move(id))
    , looks_(looks)
    , soil_(Still::of(type == FIELD_CANDY ? "farm/soil_candy" : "farm/soil_gold", looks)) {
    setOpacityDown(true); // a balloon over a dimmed field would hide what is being placed
}

std::string FarmField::tapText() const {
    return id_ == GHOST ? "" : std::to_string(FARM_OBJECT_SLOT) + "_" + id_.text();
}

// Only half a tile of the crop takes taps, which leaves the middle of the field behind it free.
float FarmField::height() const { return crop_.picture ? TILE.height / 2 : 0; }

void FarmField::setCrop(const common::Id& cropTypeId) {
    cropTypeId_ = cropTypeId;
    chooseCrop();
}

void FarmField::setState(PlantState state) {
    if (state_ == PLANT_STATE_BEARED && state == PLANT_STATE_EMPTY && crop_.picture) fadeCrop();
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

// The crop stays until the first of the harvest jumps out of the field.
void FarmField::fadeCrop() {
    const auto harvested = add(engine::make<engine::Sprite>(crop_.picture));
    harvested->setAnchor({0, 0});
    harvested->setPosition(crop_.at);
    harvested->setColor(color());
    harvested->run(action::sequence({action::delay(0.2f), action::fadeOut(0.2f), action::removeSelf()}));
}

void FarmField::setEffect(PlantEffect effect) {
    static constexpr const char* FILES[] = {"", "field_magic", "field_harvest", "field_clean", "field_plow"};
    showEffect(FILES[effect], {0, -TILE.height});
}

void FarmField::drawSoil(engine::Canvas& canvas) const { soil_.draw(canvas, color()); }
void FarmField::draw(engine::Canvas& canvas) { crop_.draw(canvas, color()); }

}
