#pragma once
#include "common/records/types/Rows.h"
#include "game/lib/Module.h"

namespace game {

// Whether the player can pay, and what they are told or offered when they can't.
class Prices : public Module {
public:
    using Module::Module;

    using Price = std::vector<common::PriceRow>;
    struct Shortage {
        common::Id itemTypeId;
        int64_t missing;
    };

    // A row names an item, a decoration or a breed. Of any other kind the name is blank and the count -1.
    std::string nameOf(const common::PriceRow& row) const;
    int64_t heldOf(const common::PriceRow& row) const;

    // The first row of which the player holds too little. Only items are money: other rows are skipped.
    std::optional<Shortage> findShortage(const Price& price, int count = 1) const;
    // The same, and the player is offered the missing candy, or told that something else is missing:
    //     if (use<Prices>().checkCanBuyItem(crop.buyPrice)) return;
    [[nodiscard]] std::optional<Shortage> checkCanBuyItem(const Price& price, int count = 1) const;
    static bool isInCash(const Price& price); // it asks for candy

    // Where the server has refused for lack of gold or candy, tells the player so. False for any other
    // answer.
    bool showShortage(const Answer& answer) const;

    // Asks whether the player wants to buy candy in the shop.
    void offerCandy(std::optional<int64_t> missing = {}) const;

    // The feature that sells candy registers its popup. Without it, a message says what is missing.
    using CandyOffer = std::function<void(std::optional<int64_t> missing)>;
    void setCandyOffer(CandyOffer offer) { candyOffer_ = std::move(offer); }

private:
    CandyOffer candyOffer_;
};

// The `onRefusal` of commands that cost candy: offers some, beside the usual message.
bool reactToLackOfCandy(Game& game, const Answer& answer);

}
