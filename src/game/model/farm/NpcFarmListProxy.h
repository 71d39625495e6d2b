#pragma once
#include "common/records/types/Farm.h"
#include "game/lib/Module.h"

namespace game {

// The farms of the story's characters. They come with the game data; what the player changes there is kept on
// the device, in a snapshot for each state of a farm.
class NpcFarmListProxy : public Module {
public:
    using Module::Module;

    // The opened farms, sorted by their `npcId`.
    std::vector<const common::NpcFarm*> getInfoList() const;
    int getTotalNpcFarmNum() const { return static_cast<int>(getInfoList().size()); }

    // What a visit shows: the first state that isn't locked, else the last, as the player left it.
    common::NpcFarmState stateToVisit(const common::NpcFarm& npc) const;
    // Writes the snapshot of the NPC farm on screen; change its lists first. Does nothing on other farms.
    void saveCurrentNpcFarm() const;
};

}
