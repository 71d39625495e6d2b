#pragma once
#include "engine/Node.h"
#include "lanholm/farm/FarmTypes.h"
#include "lanholm/farm/Looks.h"

namespace Lanholm {

// The light of the time of day: lies over all that is on the screen and changes slowly. Lamps shine through
// the dark.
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
        uint8_t lamps; // how bright they are
    };
    static Light lightOf(DayPart part);

    DayPart part_ = BACK_GROUND_DAWN;
    float changed_ = 1; // 0..1 from the last part of the day to this one
    Light from_{{255, 255, 255, 0}, 0}, now_ = from_;
};

}
