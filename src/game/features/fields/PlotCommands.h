#pragma once
#include "game/model/farm/FieldCommands.h"

namespace game {

// The commands for fields whose refusals have reactions of their own.

struct BuyFieldCmd : FieldCmd { // at the record's position
    explicit BuyFieldCmd(const FieldRecord& field);
};
struct UseMagicToCropCmd : FieldCmd { // ripens what grows, revives what has withered
    explicit UseMagicToCropCmd(const FieldRecord& field);
};
struct MoveSlotCmd : FieldCmd { // to the record's position
    explicit MoveSlotCmd(const FieldRecord& field);
};
struct RemoveSlotCmd : FieldCmd { // sells it
    explicit RemoveSlotCmd(const FieldRecord& field);
};

}
