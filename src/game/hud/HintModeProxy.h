#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <set>

namespace game {

// The hints that explain the counters of the HUD, and which of them are showing.
class HintModeProxy : public Module {
public:
    enum Hint { UF_COIN_DESC, UF_CASH_DESC, UF_EXP_DESC, UF_POPULATION_DESC };

    // A bubble is to show on this component.
    static constexpr Notice<engine::NodePtr, Hint> SELECTED{"HintModeSelected"};

    using Module::Module;

    void setHintTarget(const engine::NodePtr& parent, Hint hint); // nothing happens while that hint shows
    void releaseHintTarget(Hint hint) { showing_.erase(hint); }

    std::string getHintString(Hint hint) const;
    static engine::Size getHintViewSize(Hint hint);
    static engine::Point getHintViewPos(Hint hint); // in the component

private:
    std::set<Hint> showing_;
};

}
