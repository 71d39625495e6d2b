#pragma once
#include "common/records/types/Pet.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

// A family's row in the diary: how much of it the player has collected.
void makePetCollectionSlot(Game& game, Cell& row, const common::PetClassType& petClass);

// The breeds of one family, page by page; those not yet collected are silhouettes. Its parameter is the
// class.
class PetCollectionWindowMediator : public Popup<common::Id> {
public:
    explicit PetCollectionWindowMediator(Game& game);

private:
    void onOpen() override { update(0); }
    void update(int page);

    std::vector<std::unique_ptr<Layout>> slots_;
};

}
