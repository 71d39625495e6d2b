#pragma once
#include "lanholm/farm/MapObject.h"

namespace Lanholm {

// A field: a plot of soil with a crop on it. The soil lies flat under the pets on it; the crop stands.
class FarmField : public TiledObject {
public:
    FarmField(FieldId id, TilePosition tile, FieldType type, const Looks& looks);

    void setCrop(const common::Id& cropTypeId);
    void setState(PlantState state);
    void setEffect(PlantEffect effect);
    void drawSoil(engine::Canvas& canvas) const; // in its own coordinates

    std::string tapText() const override;
    float height() const override;

protected:
    void draw(engine::Canvas& canvas) override;

private:
    void chooseCrop();
    void fadeCrop();

    const FieldId id_;
    const Looks& looks_;
    const Still soil_;
    Still crop_;
    std::optional<common::Id> cropTypeId_;
    PlantState state_ = PLANT_STATE_EMPTY;
};

}
