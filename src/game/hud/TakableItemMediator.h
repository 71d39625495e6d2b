#pragma once
#include "common/records/Item.h"
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// Gained items hop out of the map object that gave them and fly to their counters.
class TakableItemMediator : public Module {
public:
    explicit TakableItemMediator(Game& game);

private:
    // A sprite that flies, and how much of an item it stands for.
    struct Piece {
        common::Id itemTypeId;
        int64_t amount = 1;
        std::string picture;
    };
    static std::vector<Piece> piecesOf(const common::ItemRecord& won);

    void onItemGet(const std::vector<common::ItemRecord>& won, const engine::NodePtr& from) const;
    void fly(const Piece& piece, int64_t gained, engine::Point start, int turn) const;
    void land(const Piece& piece, int64_t gained) const;
};

}
