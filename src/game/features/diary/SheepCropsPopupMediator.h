#pragma once
#include "common/records/Pet.h"
#include "common/records/types/Rows.h"
#include "game/ui/ListView.h"
#include "game/ui/Window.h"

namespace game {

// A small window over the pet card that lists what the pet's breed yields.
class SheepCropsPopupMediator : public Window {
public:
    static constexpr Notice<common::PetRecord> SHOW{"SheepCropsPopupUI_SHOW"};

    explicit SheepCropsPopupMediator(Game& game);

private:
    void onTouchViewCropsBtn();
    void showYield(const common::PetRecord& pet);
    void fillCell(Cell& cell, const common::DropRow& drop) const;

    ListView<common::DropRow> list_;
};

}
