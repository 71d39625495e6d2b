#pragma once
#include "engine/Node.h"
#include "game/features/levels/LevelUp.h"
#include "game/lib/Module.h"

namespace game {

// The farm's part in a level-up: it falls silent and comes into full view behind the window; afterwards the
// sheep jump, and the level's gold and candies fly from them.
class LevelUpCelebration : public Module {
public:
    using Module::Module;

    [[nodiscard]] Token begin(); // the farm is back to normal when the token is gone
    void party(const LevelUp& levelUp, const engine::NodePtr& stage) const; // it ends with the stage

private:
    engine::NodePtr showWholeFarm() const;
    void letPetsJump() const;
    void reward(const LevelUp& levelUp, engine::Node& stage) const;
    void end() const;
};

}
