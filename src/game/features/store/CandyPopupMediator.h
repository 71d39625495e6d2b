#pragma once
#include "common/records/types/Shop.h"
#include "game/ui/Popup.h"

namespace game {

// One opening of the candy popup.
struct CandyOpening {
    enum State {
        POPUP_STATE_ASKBUYCANDY,
        POPUP_STATE_ASKGOTOSHOP, // candy is short
        POPUP_STATE_SUCCESSPURCHASE,
        POPUP_STATE_FAILPURCHASE, // also when the player has declined
    };

    State state = POPUP_STATE_ASKGOTOSHOP;
    const common::CandyInfo* info = nullptr; // the pack on offer
    std::optional<int64_t> requireNum = {};  // the candy that is missing
};

// The shop keeper's word about candy: whether to buy a pack, whether to go to the shop, how a purchase ended.
class CandyPopupMediator : public Popup<CandyOpening> {
public:
    explicit CandyPopupMediator(Game& game);

    bool isAskingToBuy() const { return isOpen() && param().state == CandyOpening::POPUP_STATE_ASKBUYCANDY; }
    // Closes the popup, and queues it again in another state.
    void turnTo(CandyOpening::State state);

    const common::CandyInfo* candyInfo() const { return candyInfo_; } // the pack offered last

    // A pack in the words of the question: "Name(13)", "￥", "120".
    struct Offer {
        std::string what, currency, price;
    };
    Offer offerOf(const common::CandyInfo& pack) const;

private:
    void onOpen() override;
    void placeKeeper() const;
    void fillAskBuy();
    void fillSuccess() const;

    const common::CandyInfo* candyInfo_ = nullptr;
};

}
