#pragma once
#include "common/records/Deco.h"
#include "common/records/Pet.h"
#include "game/ui/ListView.h"
#include "game/ui/Popup.h"

namespace game {

struct SheepartOpening {
    enum State {
        POPUP_STATE_SHEEPARTPETWINDOW,       // who lives there
        POPUP_STATE_SELECTPETWINDOW,         // who is to move in
        POPUP_STATE_FRIENDSHEEPARTPETWINDOW, // another player's building
    };
    State state;
    common::DecoRecord sheepartInfo;
};

// The window of a building in which pets live off the farm.
class SheepartPopupUIMediaor : public Popup<SheepartOpening> {
public:
    explicit SheepartPopupUIMediaor(Game& game);

    void onSheepartPopup(const common::DecoRecord& building);
    void onFriendSheepartPopup(const common::DecoRecord& building);

private:
    using Room = std::optional<common::PetRecord>;

    void onOpen() override;
    void onRefresh() override;
    void reopen(SheepartOpening::State state);

    void showTenants();
    void makeSheepartWindowSlot(Cell& slot, const Room& room);
    void onSheepartPetSelectPopup();
    void moveOut(const common::PetRecord& pet);

    void showCandidates(int page);
    void showCandidate(engine::Node& area, const common::PetRecord& pet);
    void runMove(const BaseLanholmApiCmd& command);

    ListView<Room> rooms_;
    std::optional<int> scrollIndex_; // of the rooms; without one, the first is on top
    int page_ = 0;                   // of the candidates
};

}
