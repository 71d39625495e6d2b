#pragma once
#include "common/Id.h"
#include "common/records/types/Farm.h"
#include "game/lib/Module.h"

namespace game {

// Shows the farm of a character of the story. It is built on the device; the server only counts the visit.
class NpcFarmVisitCmd : public Module {
public:
    static constexpr Notice<> BEGIN{"NpcFarmVisitCmd/begin"};
    static constexpr Notice<> COMPLETE{"NpcFarmVisitCmd/complete"};

    using Module::Module;

    // -1 is the first opened farm, -2 the second; an index that names none does nothing.
    void run(int index);
    void runAgain() { run(index_); } // the farm visited last

private:
    const common::NpcFarm* farmAt(int index) const;
    void showHost(const common::NpcFarm& npc, const std::string& greeting) const;
    void showFarm(const common::Id& userId, const common::NpcFarmState& state) const;
    void NpcFarmVisit(const common::Id& npcId) const;

    int index_ = 0;
};

}
