/*
 * Declares the painter that gives a card its look, from a product, a pet type, a decoration type
 * or a gotcha prize. The public methods take the card and what it stands for, while the private
 * overloads of paint each take one kind of product. The class adds no fields of its own and its
 * methods are const, so nothing about a painted card is remembered here.
 */
#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "game/features/shop/ShopProducts.h"

namespace game {

class Cell;
class Layout;

// Paints the cards of the shop and of its detail lists, which are the layout "ScrollSlotUI".
class ShopCards : public Module {
public:
    using Module::Module;

    // A list whose cards are painted here has to name this layout as its cell, since the painter
    // addresses the components of that layout.
    static constexpr const char* LAYOUT = "ScrollSlotUI";

    void setShopSlotByInfo(Cell& card, const Product& product) const;
    void setShopPetSlotByInfo(Cell& card, const common::PetType& type) const;
    // A caller without a number to show leaves the count out, as the detail list of decorations
    // does.
    void setShopDecoSlotByInfo(Cell& card, const common::DecoType& type, std::optional<int> count = {}) const;
    void makeGotchaListSlot(Cell& card, const common::GotchaContent& content) const;

private:
    // The overloads differ in the parameter's type alone, so a pointer must keep its exact type; a
    // bare nullptr would be ambiguous.
    void paint(Cell& card, common::FieldType field) const;
    void paint(Cell& card, const common::CropType* crop) const;
    void paint(Cell& card, const common::PetClassType* family) const;
    void paint(Cell& card, const common::DecoTypicalType* category) const;
    void paint(Cell& card, const common::DecoType* house) const;
    void paint(Cell& card, const common::EtcItemType* item) const;
    void paint(Cell& card, const common::ExtendCost* step) const;
    void paint(Cell& card, const common::CandyInfo* pack) const;
    void paint(Cell& card, const common::GoldInfo* pack) const;
    void paint(Cell& card, const common::GotchaType* gotcha) const;

    void showCandyBonus(Cell& card, const common::CandyInfo& pack) const;
    std::string priceText(const common::CandyCost& cost) const;
    void showGroupSize(Cell& card, std::size_t size) const;
    void showLock(Cell& card, const std::optional<common::LockBy>& lock) const;
    int countWishesFor(const common::CropType& crop) const;
    std::string text(const char* key) const;
};

// Fills the holder with a row of stars. `x[n - 1]` is where a row of n stars begins.
void showRareness(Layout& layout, std::string_view holder, int rareness, float scale, const float (&x)[5]);

}
