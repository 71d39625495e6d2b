#pragma once
#include "engine/Node.h"
#include "lanholm/farm/FarmTypes.h"
#include "lanholm/farm/Looks.h"

namespace Lanholm {

// Day and night lighting: a full-screen tint that changes slowly. Lamps shine through the dark.
class DayLight : public engine::Node {
public:
    DayLight()
        : Node(Placing::ORIGIN) {}

    DayPart part() const { return part_; }
    void setPart(DayPart part);
    void pass(float seconds);

    bool isDark() const { return now_.lamps > 0; }
    std::vector<Looks::Lamp> lamps;

protected:
    void draw(engine::Canvas& canvas) override;

private:
    struct Light {
        engine::Color color;
        uint8_t lamps; // their brightness
    };
    static Light lightOf(DayPart part);

    DayPart part_ = BACK_GROUND_DAWN;
    float changed_ = 1; // blend factor 0..1 from the previous part of the day
    Light from_{{255, 255, 255, 0}, 0}, now_ = from_;
};

}
