#pragma once
#include "common/records/Field.h"
#include "game/lib/Module.h"

namespace game {

// On an NPC farm, an invisible button over each field with a thief to report, where its balloon is.
class NpcThiefButtons : public Module {
public:
    explicit NpcThiefButtons(Game& game);

private:
    void update() const;
    void setNpcFarmVuverirozuvTouchHandler(const common::FieldRecord& field) const;
};

}
