#pragma once
#include "engine/Node.h"
#include "lanholm/farm/FarmTypes.h"

namespace Lanholm {

// The light of the time of day: lies over the whole map and changes slowly.
class DayLight : public engine::Node {
public:
    DayLight()
        : Node(Placing::ORIGIN) {}

    DayPart part() const { return part_; }
    void setPart(DayPart part);
    void pass(float seconds);

protected:
    void draw(engine::Canvas& canvas) override;

private:
    DayPart part_ = BACK_GROUND_DAWN;
    float changed_ = 1; // 0..1 from the last part of the day to this one
    engine::Color from_{255, 255, 255, 0}, now_ = from_;
};

}
