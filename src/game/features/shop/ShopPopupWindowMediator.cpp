/*
 * Fills the shop popup with one offer and connects its price panel to the purchase. On opening,
 * the offer's state is set on the layout and the offer is passed to the paint overload for its
 * type, or to PetNaming if there is none here. The paint methods share helpers for texts,
 * pictures, times and the price, and give the panel a callback into ShopPopupUIHandler. The
 * selected pet type and the item count are kept in ShopStateProxy, where other classes can read
 * them. On closing, a material offer is told whether the purchase failed for a shortage.
 */
#include "game/features/shop/ShopPopupWindowMediator.h"

#include "common/records/Item.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "game/features/shop/PetNaming.h"
#include "game/features/shop/ShopCards.h"
#include "game/features/shop/ShopClerk.h"
#include "game/features/shop/ShopPopupUIHandler.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/insertComma.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/model/TimeTexts.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/BuyPriceListUIHandler.h"

namespace game {

namespace {

// The node that holds the main picture; the offers painted here all use it, so each of their
// states needs a node of this name.
constexpr const char* THUMB = "FW_ShopPopup_thumb";
constexpr int TAMICCA_QUEST = 255; // after this quest, Tamicca presents the trade ship's sheep

}

// Houses and wolf statues have states of their own; decorations of other categories share
// ShopDecoBuy.
const char* offer::stateFor(const common::DecoType& type) {
    if (type.type == common::ItemCategory::HOUSE) return POPUP_STATE_ShopHouseBuy;
    return type.type == common::ItemCategory::WOLF ? POPUP_STATE_ShopWolfDecoBuy : POPUP_STATE_ShopDecoBuy;
}

ShopPopupWindowMediator::ShopPopupWindowMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .frame = "flScale9Sprite1", .popsButtons = true})
    , boxContents_(game, {.cell = "SquareSlotUI",
                          .state = "SquareSlotBase",
                          .perPage = 8,
                          .fill = [this](Cell& slot, const common::BoxContent& content) {
                              // Runs for a slot of the mystery box list, which has eight to a page
                              // and is filled by paint for AdoptPet.
                              fillBoxSlot(slot, content);
                          }}) {
    // A reload closes the popup, and with it the offer and the callbacks that refer to it.
    observe(GlobalEventHandler::RELOAD, [this] { hide(); });
}

void ShopPopupWindowMediator::onOpen() {
    UiFlow::fitToScreen(*layout().root());
    const auto paintOffer = [this](const auto& offer) {
        // The state is set before painting, so a paint method may still replace it, as the one for
        // AdoptPet does for a mystery box.
        layout().setState(offer.state);
        // The choice is made at compile time for each alternative of ShopOffer. A new offer needs
        // a paint overload here or in PetNaming, or the code does not compile.
        if constexpr (requires { paint(offer); })
            paint(offer);
        else
            use<PetNaming>().paint(offer);
    };
    std::visit(paintOffer, param());
}

void ShopPopupWindowMediator::onClose() {
    // The flag is read and cleared in one step, so a shortage in one opening is not reported by
    // the next.
    const bool wasShort = std::exchange(wasShort_, false);
    const auto* material = std::get_if<offer::BuyMaterial>(&param());
    // The callback is optional. It gets true after hideForShortage and false after an ordinary
    // close.
    if (material && material->close) material->close(wasShort);
}

void ShopPopupWindowMediator::hideForShortage() {
    // The flag must be set before hide, because onClose reads it. Taking it from isOpen keeps a
    // call on a closed popup from marking the next opening.
    wasShort_ = isOpen();
    hide();
}

// --- Offers

void ShopPopupWindowMediator::paint(const offer::AdoptPet& offer) {
    // A pet type with a mystery box entry gets another state and a list of what the box can turn
    // into. The common part below then fills in the name, price and picture in both cases.
    if (const auto* box = use<MysteryBoxTypeInfoProxy>().getBox(offer.type.id)) {
        layout().setState("MysteryBoxBuy");
        boxContents_.show(layout(), "FW_ShopPopup_result_list", box->changeTo);
    }
    showClerk(layout(), "katy_stand.pim");
    showPet(offer.type);
    layout().setVisible("profit", false);
}

void ShopPopupWindowMediator::paint(const offer::AdoptTradePet& offer) {
    // The quest decides which clerk is shown; price and profit do not depend on it.
    const bool isTamiccaThere = use<OwnerQuestInfoProxy>().isCompleteQuest(TAMICCA_QUEST);
    showClerk(layout(), isTamiccaThere ? "tamicca.png" : "spring_postman.png");
    showPet(offer.type);
    // AdoptPet hides this node and a trade pet shows it, so each sets it explicitly and neither
    // relies on what the previous offer left.
    layout().setVisible("profit", true);
    layout().setText("FW_ShopPopup_profit_txt", insertComma(offer.type.woolPrice()));
}

void ShopPopupWindowMediator::showPet(const common::PetType& type) {
    use<ShopStateProxy>().setShopSelectedPetTypeInfo(type.id);
    describe(type.name, type.description);
    // The callback refers to the pet type and does not copy it, so the type must live as long as
    // the price panel can call back. The same holds for the other offers' callbacks.
    showPrice(use<ShopProducts>().priceOf(type), [this, &type] { buyer().onTouchShopPetAdoptBtn(type); });
    showPicture(THUMB, Thumbnail::PET, type.id, 0.65f);
    showTime("FW_ShopPopup_duration_txt", type.totalWoolGrowingTime);
    showRareness(layout(), "FW_ShopPopup_rareness_pim", type.rareness, 0.6f, {32, 23, 17, 10, 3});
    layout().setText("FW_ShopPopup_xp_txt", std::to_string(type.exp));
    // Without a matching class the label keeps its earlier text.
    if (const auto* family = use<PetClassInfoProxy>().getPetClassInfo(type.classId))
        layout().setText("FW_ShopPopup_kind_txt", family->name);
}

void ShopPopupWindowMediator::fillBoxSlot(Cell& slot, const common::BoxContent& content) const {
    // The background is scaled anew for each slot filled, and the thumbnail is chosen by the pet
    // type in the box content.
    slot.at("FW_SquareSlot_bg").setScale(0.8f, 0.85f);
    attachThumbnail(game(), slot.at("FW_SquareSlot_thumb"), Thumbnail::PET, content.petTypeId);
}

void ShopPopupWindowMediator::paint(const offer::BuyDeco& offer) {
    const common::DecoType& type = offer.type;
    const auto& texts = use<LocalizeManager>();
    showClerk(layout(), "kelly.pim");
    describe(type.name, type.description);
    showPrice(type.buyPrice, [this, &type] { buyer().onDecoBuyButtonClick(type); });
    showPicture(THUMB, Thumbnail::DECO, type.id, 0.9f);
    layout().setText("FW_ShopPopup_size_txt", sizeText(type.sizeX, type.sizeY));
    // Only a house or a wolf statue has the following labels.
    layout().setText("FW_ShopPopup_house_txt", std::to_string(type.population));
    showTime("FW_ShopPopup_time_txt", type.buildingDuration);
    // The population serves twice: as the house label above and as the number in the wolf warning.
    layout().setText("FW_ShopPopup_wolf_txt", texts.getString("TXT_SHOPWOLF_WARNING", type.population));
    layout().setText("FW_ShopPopup_wolf_txt2", texts.getString("TXT_SHOPWOLF_WARNING2"));
}

void ShopPopupWindowMediator::paint(const offer::BuyItem& offer) {
    showClerk(layout(), "kelly.pim");
    // The count comes from ShopStateProxy, which ShopSlotHandler sets to 1 before it shows this
    // offer.
    showItem(offer.type, use<ShopStateProxy>().getShopEtcItemBuyNum());
    // Ordinary items are finished here. For a recipe the count controls are hidden, including the
    // two flEmptyButton nodes bound to the same actions.
    if (!offer.type.isCraft) return;
    for (const char* button : {"FW_ShopPopup_num_increase_btn", "FW_ShopPopup_num_decrease_btn",
                               "flEmptyButton7", "flEmptyButton8"}) // one recipe is enough for ever
        layout().setVisible(button, false);
}

void ShopPopupWindowMediator::paint(const offer::BuyMaterial& offer) {
    showMaterialClerk(layout(), offer.type.shopNpcThumb.value_or("kelly.pim"));
    // The count starts at what is missing, but at least 1: 3 missing gives 3, and 0 missing gives
    // 1.
    showItem(offer.type, std::max(offer.missing, 1));
}

void ShopPopupWindowMediator::showItem(const common::EtcItemType& type, int count) {
    describe(type.name, type.description);
    showPrice(type.buyPrice, [this, &type] { buyer().onItemBuyButtonClick(type); });
    showPicture(THUMB, Thumbnail::ITEM, type.id, 1.1f);
    // This comes after showPrice because it also passes the count to the price panel, which has to
    // show the current offer by then.
    setItemCount(count);
}

void ShopPopupWindowMediator::setItemCount(int count) {
    // The stored number, the label and the price panel change together here. The purchase uses the
    // stored one, so a change made elsewhere would let the popup show a different count from the
    // one bought. There is no lower limit here; callers have to pass at least 1.
    use<ShopStateProxy>().setShopEtcItemBuyNum(count);
    layout().setText("FW_ShopPopup_num_txt", std::to_string(count));
    use<BuyPriceListUIHandler>().BuyPricePopupSetNum(count);
}

void ShopPopupWindowMediator::paint(const offer::Expand& offer) {
    const common::ExtendCost& step = offer.step;
    const auto& texts = use<LocalizeManager>();
    // The area is square, so one number serves for both sides: a sizeTo of 12 gives "12x12", used
    // in the title and in the size label.
    const std::string size = sizeText(step.sizeTo, step.sizeTo);
    showClerk(layout(), "kelly.pim");
    describe(size + texts.getString("EXPAND_TXT"), texts.getString("TXT_EXPAND_DESCRIPT"));
    showPrice(step.buyPrice, [this, &step] { buyer().onExtendBuyButtonClick(step); });
    attachThumbnail(game(), layout().at(THUMB), Thumbnail::EXPANSION);
    layout().setText("FW_ShopPopup_size_txt", size);
    layout().setText("FW_ShopPopup_size_txt1", std::to_string(step.house));
}

void ShopPopupWindowMediator::paint(const offer::PlantInfo& offer) {
    const common::CropType& crop = offer.crop;
    describe(crop.name, crop.description);
    // This state places its price panel at its own position instead of the default one. Its button
    // leads to planting through selectCrop, not to a purchase command.
    showPrice(crop.buyPrice, [this, &crop] { buyer().selectCrop(crop); }, {135, 50});
    showPicture(THUMB, Thumbnail::CROP, crop.id, 1);
    showTime("FW_ShopPopup_plantInfo_growingTime_txt", crop.growDuration);
    showTime("FW_ShopPopup_plantInfo_satisfaction_txt", crop.woolTimeAdd);
    showTime("FW_ShopPopup_plantInfo_freshDuration_txt", crop.freshDuration);
    showTime("FW_ShopPopup_plantInfo_eattime_txt", crop.eatDuration);
    const auto& drops = crop.dropItem.harvest;
    // The experience is one of the harvest drops, found by its item id. A crop without such a row
    // shows 0.
    const auto exp = std::ranges::find(drops, Id(common::ItemType::EXP), &common::DropRow::itemId);
    layout().setText("FW_ShopPopup_plantInfo_xp_txt", std::to_string(exp == drops.end() ? 0 : exp->num));
}

// --- What the offers share

void ShopPopupWindowMediator::describe(const std::string& title, const std::string& description) {
    layout().setText("FW_ShopPopup_title", title);
    layout().setText("FW_ShopPopup_descript_txt", description);
}

void ShopPopupWindowMediator::showPicture(const char* holder, Thumbnail kind, const Id& id, float scale) {
    attachThumbnail(game(), layout().at(holder), kind, id, scale);
}

void ShopPopupWindowMediator::showTime(const char* label, int seconds) {
    layout().setText(label, use<TimeTexts>().getTimeFormatBySec(seconds));
}

// Looked up at each use, as the handler does with this popup, so neither class stores a reference
// to the other.
ShopPopupUIHandler& ShopPopupWindowMediator::buyer() const { return use<ShopPopupUIHandler>(); }

void ShopPopupWindowMediator::showPrice(const Prices::Price& rows, std::function<void()> BuyProcess,
                                        engine::Point position) {
    // The panel gets this layout's root, the action for its button and a way to hide this popup.
    // BuyProcess is moved into it and must not be used here afterwards.
    use<BuyPriceListUIHandler>().BuyPriceShow(position, rows, std::move(BuyProcess), *layout().root(), false,
                                              whileOpen([this] { hide(); }));
}

}
