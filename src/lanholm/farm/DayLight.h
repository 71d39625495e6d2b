#pragma once
#include "engine/Node.h"
#include "lanholm/farm/FarmTypes.h"
#include "lanholm/farm/Looks.h"

namespace Lanholm {

// The colours of a time of day. Nothing is laid over the screen, which would make it dull: each thing is
// drawn in this light, and letters, bars and wishes in none.
struct Light {
    engine::Color tint;                    // multiplies all that lies and stands on the map
    engine::Color petTint;                 // milder: sheep are always easy to find
    engine::Color grass{255, 255, 255, 0}; // laid over the grass alone: multiplying would turn it olive
    uint8_t lamps = 0;                     // how bright they are
    bool operator==(const Light&) const = default;
};

// The time of day, whose light changes slowly. It draws the lamps that shine through the dark.
class DayLight : public engine::Node {
public:
    DayLight()
        : Node(Placing::ORIGIN) {}

    DayPart part() const { return part_; }
    void setPart(DayPart part);
    void pass(float seconds);

    const Light& now() const { return now_; }
    Light coming() const { return lightOf(part_); }
    float progress() const { return changed_; }
    bool isDark() const { return now_.lamps > 0; }
    int night() const; // 0 while there is any daylight, 255 in the middle of the night
    std::vector<Looks::Lamp> lamps;

protected:
    void draw(engine::Canvas& canvas) override;

private:
    static Light lightOf(DayPart part);

    DayPart part_ = BACK_GROUND_DAWN;
    float changed_ = 1; // 0..1 from the last part of the day to this one
    Light from_, now_;
};

}
