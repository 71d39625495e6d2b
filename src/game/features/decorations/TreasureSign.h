#pragma once
#include "common/Id.h"
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace common {
struct DecoRecord;
}

namespace game {

// A decoration that the player hasn't touched for long may hide a small treasure. Now and then a sign hops
// over one of them for a few seconds; a tap on it collects the treasure.
class TreasureSign : public Module {
public:
    explicit TreasureSign(Game& game);

private:
    void look();
    bool isTime() const;
    bool hidesTreasure(const common::DecoRecord& deco) const;
    void show(const common::DecoRecord& deco);
    void take(const common::Id& decoId) const;

    std::weak_ptr<engine::Node> sign_;
};

}
