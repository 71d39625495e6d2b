/*
 * Holds a pet popup's state in two list views, one of price rows and one of pet records, and a
 * shared layout. Its work is split into private methods that fill the popup, build and select cost
 * slots, choose among pet records and start the combining.
 */
#pragma once
#include "common/records/Pet.h"
#include "common/records/types/Rows.h"
#include "game/lib/Module.h"
#include "game/ui/ListView.h"

namespace game {

// A forward declaration is enough here, because popup() only returns a reference.
class CombinationPopupMediator;

// The recipe popup for a combination: which breed becomes which at what cost, and the choice of the sheep.
class SheepFace : public Module {
public:
    explicit SheepFace(Game& game);

private:
    void updatePopupInfoBySheepCombinationInfo();
    void showBreed(const char* thumb, const char* name, const common::Id& petTypeId) const;
    void makeCostSlot(Cell& cell, const common::PriceRow& cost) const;
    void selectCostSlot(const common::PriceRow& cost) const;
    bool isCovered(const common::PriceRow& cost) const;
    std::vector<common::PetRecord> candidates() const;
    bool canCombiantionSheep() const;

    // Both buttons share turnPage: previous passes -1 and next passes 1.
    void onTouchPrevBtn() { turnPage(-1); }
    void onTouchNextBtn() { turnPage(1); }
    void turnPage(int step);
    void notExistButton();
    void combinationBtn();
    void closePicker();
    void onTouchSheepCombinationBtn(const common::PetRecord& chosen) const;
    void combine(const common::Id& petId) const;
    CombinationPopupMediator& popup() const;

    ListView<common::PriceRow> costs_;
    ListView<common::PetRecord> sheepList_;
    std::shared_ptr<Layout> picker_;
};

}
