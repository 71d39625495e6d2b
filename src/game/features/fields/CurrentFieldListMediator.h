#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"

namespace game {

// Draws the fields of the farm on screen: what grows there, and what they ask for. Also the plot that the
// player is just buying.
class CurrentFieldListMediator : public Module {
public:
    explicit CurrentFieldListMediator(Game& game);

private:
    void update() const;
    void draw(const common::FieldRecord& field) const;
    void setSlotWishBalloon(const common::FieldRecord& field) const;
    void onInputModeUpdate() const;
    void addTempSlot() const;
    void setAllCurrentSlotOpacity(bool full) const;
};

}
