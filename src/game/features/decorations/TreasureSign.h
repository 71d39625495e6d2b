#pragma once
#include "common/records/Deco.h"
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// A decoration that the player hasn't touched for long may hide a small treasure. Now and then a sign hops
// over one of them for a few seconds; a tap on either collects the treasure.
class TreasureSign : public Module {
public:
    explicit TreasureSign(Game& game);

    // Does nothing unless the sign is over this decoration.
    void collect(const common::DecoRecord& deco);

    bool isTouchDecoSign() const { return !sign_.expired(); }
    void touchDecoSign(); // a tap on the sign, if one is up

private:
    void look();
    bool isTime() const;
    bool hidesTreasure(const common::DecoRecord& deco) const;
    void show(const common::DecoRecord& deco);
    void remove();

    std::weak_ptr<engine::Node> sign_;
    common::Id touchDeco_; // the decoration that carries the sign
};

}
