#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"

namespace game {

// Draws the fields of the farm on screen: what grows there, what they ask for, and who has helped.
// Also the plot that the player is just buying.
class CurrentFieldListMediator : public Module {
public:
    explicit CurrentFieldListMediator(Game& game);

private:
    void update() const;
    void draw(const common::FieldRecord& field) const;
    bool hasWish(const common::FieldRecord& field) const;
    void updateWishes() const;
    void setSlotWishBalloon(const common::FieldRecord& field) const;
    void addFriendThumb(const common::FieldRecord& field) const;
    void attachFriendThumbReciever() const;
    void thankHelper(const common::Id& fieldId) const;
    void onInputModeUpdate() const;
    void addTempSlot() const;
    void setAllCurrentSlotOpacity(bool full) const;
};

}
