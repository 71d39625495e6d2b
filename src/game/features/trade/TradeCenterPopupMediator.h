#pragma once
#include "common/records/Pet.h"
#include "common/records/Trade.h"
#include "game/hud/HudScreen.h"
#include "game/model/RetryBackoff.h"
#include "game/ui/ListView.h"

#include <variant>

namespace game {

// The trade center's three tabs: the player's pets, of which the finest can be handed over for bills; the
// limited breeds that the ship has brought; and one that is yet to open.
class TradeCenterPopupMediator : public HudScreen {
public:
    explicit TradeCenterPopupMediator(Game& game);

private:
    void onTouchMenuEntry();
    void enter(); // also counts for the quest that introduces the trade center
    void onTabEnter() override;
    void onRefresh() override;
    template <InputModeProxy::Mode MODE> void gotoTab() { use<InputModeProxy>().update(MODE); }
    void gotoTradeShipPopup();

    void initTradePetList();
    bool canBeTraded(const common::PetRecord& pet) const;
    void makeMyPetListSlot(Cell& row, const common::PetRecord& pet);
    void tradeSellPet(const common::PetRecord& pet);

    void initTradeLimitPetList();
    void makeLimitPetList(Cell& card, const common::TradeOfferEntry& entry) const;
    void selectLimitPetList(const common::TradeOfferEntry& entry) const;
    void updateTradeTime();
    void renewOffer();

    ListView<common::PetRecord> myPets_;
    ListView<common::TradeOfferEntry> limitedPets_;
    RetryBackoff<std::monostate> renewal_;
};

}
