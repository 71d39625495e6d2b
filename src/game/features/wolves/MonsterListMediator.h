#pragma once
#include "common/records/Item.h"
#include "engine/Node.h"
#include "game/model/farm/MonsterLists.h"

namespace Lanholm {
class PimObject;
}

namespace game {

struct WolfNews;

// Draws the wolves of the farm on screen at its edge, with their health, and plays the hit of an attack.
class MonsterListMediator : public Module {
public:
    // The wolf was touched.
    static constexpr Notice<> TOUCHED{"MonsterListMediator/touched"};

    explicit MonsterListMediator(Game& game);

    // The wolf has its new `hp`. With rewards, the hit ends in the popup that shows them.
    using Rewards = std::optional<std::vector<common::ItemRecord>>;
    void showAttackEffect(const MonsterInstanceInfo& wolf, const Rewards& updatedItems);

private:
    // The nodes belong to the map's overlay, which the next wolf empties.
    struct DrawnMonster {
        std::weak_ptr<engine::Node> parent;
        std::weak_ptr<Lanholm::PimObject> standPim, hitPim, downPim, progressPim;
        std::weak_ptr<engine::Node> touchArea;
    };
    enum class Pose { STANDING, HIT, DOWN, GONE };

    void update();
    void draw(const MonsterInstanceInfo& wolf);
    static void showHealth(const MonsterInstanceInfo& wolf, Lanholm::PimObject& bar);
    void reveal() const; // by moving the camera
    void remove(const Id& monsterType);
    void removeAllMonster();
    void drainHealth(const DrawnMonster& drawn, const MonsterInstanceInfo& wolf,
                     const Rewards& updatedItems) const;
    void tellOfHit(const WolfNews& news, engine::Node& wolf) const;
    static void setPose(const DrawnMonster& drawn, Pose pose);

    std::map<Id, DrawnMonster> drawnMonsterList_; // by type
};

}
