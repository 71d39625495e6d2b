#include "game/features/shop/ShopPopupWindowMediator.h"

#include "common/records/Item.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "game/features/shop/ShopCards.h"
#include "game/features/shop/ShopClerk.h"
#include "game/features/shop/ShopPopupUIHandler.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/insertComma.h"
#include "game/model/TimeTexts.h"
#include "game/model/pets/PetDefaultNameProxy.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/ScreenLinks.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

using enum ShopOffer::State;

namespace {

using Mediator = ShopPopupWindowMediator;

constexpr const char* LAYOUT_STATES[] = {
    "AdoptWindow",      "AdoptWindow",          "ShopHouseBuy",       "ShopDecoBuy",   "ShopWolfDecoBuy",
    "ShopItemBuy",      "ShopMaterialBuy",      "ShopExtendBuy",      "ShopPlantInfo", "renameWindow",
    "freeRenameWindow", "sellPetConfirmWindow", "sellTradePetWindow",
}; // by ShopOffer::State

constexpr const char *THUMB = "FW_ShopPopup_thumb", *NAME_THUMB = "FW_ShopPopup_setName_thumb",
                     *NAME_HOLDER = "FW_Shop_setNamePet_layer", *NAME_BOX = "nameLabel";
constexpr int TAMICCA_QUEST = 255; // after it she runs the trade center
constexpr float PET_SCALE = 0.65f;

struct NameBox {
    engine::Size size;
    float letters, anchorY;
    std::size_t longestName;
};
constexpr NameBox PLAIN_BOX{{225, 45}, 22, 0, 10}, FREE_BOX{{430, 80}, 14, 0.3f, 12};

engine::EditBox& addNameBox(Layout& layout, const NameBox& look) {
    const engine::NodePtr holder = layout.getComponent(NAME_HOLDER);
    holder->removeAllChildren();
    const auto box = holder->add(engine::make<Lanholm::UIFlowEditBox>(look.size, look.letters));
    box->setId(NAME_BOX);
    box->setAnchor({0, look.anchorY});
    box->setMaxLength(look.longestName);
    return *box;
}

}

ShopPopupWindowMediator::ShopPopupWindowMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .frame = "flScale9Sprite1", .popsButtons = true})
    , boxContents_(game, {.cell = "SquareSlotUI",
                          .state = "SquareSlotBase",
                          .perPage = 8,
                          .fill = [this](Cell& slot, const common::BoxContent& content) {
                              fillBoxSlot(slot, content);
                          }}) {
    observe(ScreenLinks::CLOSE_SHOP_POPUPS, [this] { hide(); });
    use<Prices>().setItemOffer([this](const Id& itemTypeId) {
        show({.state = POPUP_STATE_ShopItemBuy,
              .itemTypeInfo = use<ItemTypeListProxy>().getEtcItemInfo(itemTypeId)});
    });
}

void Mediator::onOpen() {
    const ShopOffer& shown = param();
    UiFlow::fitToScreen(*layout().root());
    layout().setState(LAYOUT_STATES[shown.state]);
    switch (shown.state) {
    case POPUP_STATE_AdoptWindow:
    case POPUP_STATE_TradePetWindow: return showPet(*shown.petTypeInfo);
    case POPUP_STATE_ShopHouseBuy:
    case POPUP_STATE_ShopDecoBuy:
    case POPUP_STATE_ShopWolfDecoBuy: return showDeco(*shown.decoTypeInfo);
    case POPUP_STATE_ShopItemBuy:
    case POPUP_STATE_ShopMaterialBuy:
        if (shown.itemTypeInfo) showItem(*shown.itemTypeInfo);
        return;
    case POPUP_STATE_ShopExtendBuy: return showExpansion(*shown.extendTypeInfo);
    case POPUP_STATE_ShopPlantInfo: return showPlantInfo(*shown.cropTypeInfo);
    case POPUP_STATE_renameWindow: return showRename(shown.petInstanceInfo);
    case POPUP_STATE_FreeRenameWindow: return showFreeRename(shown.petInstanceInfo);
    case POPUP_STATE_sellPetConfirmWindow:
    case POPUP_STATE_SellTradePetWindow: return showFarewell(shown.petInstanceInfo);
    }
}

void Mediator::onClose() {
    if (param().close) param().close();
}

// --- Offers

void Mediator::showPet(const common::PetType& type) {
    use<ShopStateProxy>().setShopSelectedPetTypeInfo(type.id);
    const bool isTrade = param().state == POPUP_STATE_TradePetWindow;
    const auto* box = isTrade ? nullptr : use<MysteryBoxTypeInfoProxy>().getBox(type.id);
    if (box) {
        layout().setState("MysteryBoxBuy");
        boxContents_.show(layout(), "FW_ShopPopup_result_list", box->changeTo);
    }
    if (!isTrade)
        showClerk(layout(), "katy_stand.pim");
    else if (use<OwnerQuestInfoProxy>().isCompleteQuest(TAMICCA_QUEST))
        showClerk(layout(), "tamicca.png");
    else
        showClerk(layout(), "spring_postman.png");

    describe(type.name, type.description);
    showPrice(use<ShopProducts>().priceOf(type));
    showPicture(THUMB, Thumbnail::PET, type.id, PET_SCALE);
    showTime("FW_ShopPopup_duration_txt", type.totalWoolGrowingTime);
    showRareness(layout(), "FW_ShopPopup_rareness_pim", type.rareness, 0.6f, {32, 23, 17, 10, 3});
    layout().setText("FW_ShopPopup_xp_txt", std::to_string(type.exp));
    layout().setVisible("profit", isTrade);
    layout().setText("FW_ShopPopup_profit_txt", insertComma(type.woolPrice()));
    if (const auto* family = use<PetClassInfoProxy>().getPetClassInfo(type.classId))
        layout().setText("FW_ShopPopup_kind_txt", family->name);
}

void Mediator::fillBoxSlot(Cell& slot, const common::BoxContent& content) const {
    slot.getComponent("FW_SquareSlot_bg")->setScale(0.8f, 0.85f);
    attachThumbnail(game(), *slot.getComponent("FW_SquareSlot_thumb"), Thumbnail::PET, content.petTypeId);
}

void Mediator::showDeco(const common::DecoType& type) {
    const auto& texts = use<LocalizeManager>();
    showClerk(layout(), "kelly.pim");
    describe(type.name, type.description);
    showPrice(type.buyPrice);
    showPicture(THUMB, Thumbnail::DECO, type.id, 0.9f);
    layout().setText("FW_ShopPopup_size_txt", sizeText(type.sizeX, type.sizeY));
    // Only a house or a wolf statue has the following labels.
    layout().setText("FW_ShopPopup_house_txt", std::to_string(type.population));
    showTime("FW_ShopPopup_time_txt", type.buildingDuration);
    layout().setText("FW_ShopPopup_wolf_txt", texts.getString("TXT_SHOPWOLF_WARNING", type.population));
    layout().setText("FW_ShopPopup_wolf_txt2", texts.getString("TXT_SHOPWOLF_WARNING2"));
}

void Mediator::showItem(const common::EtcItemType& type) {
    const bool isMaterial = param().state == POPUP_STATE_ShopMaterialBuy;
    if (isMaterial)
        showMaterialClerk(layout(), type.shopNpcThumb.value_or("kelly.pim"));
    else
        showClerk(layout(), "kelly.pim");
    describe(type.name, type.description);
    showPrice(type.buyPrice);
    showPicture(THUMB, Thumbnail::ITEM, type.id, 1.1f);
    setItemCount(isMaterial ? std::max(param().num, 1) : use<ShopStateProxy>().getShopEtcItemBuyNum());
}

void Mediator::setItemCount(int count) {
    use<ShopStateProxy>().setShopEtcItemBuyNum(count);
    layout().setText("FW_ShopPopup_num_txt", std::to_string(count));
    use<BuyPriceListUIHandler>().BuyPricePopupSetNum(count);
}

void Mediator::showExpansion(const common::ExtendCost& step) {
    const auto& texts = use<LocalizeManager>();
    const std::string size = sizeText(step.sizeTo, step.sizeTo);
    showClerk(layout(), "kelly.pim");
    describe(size + texts.getString("EXPAND_TXT"), texts.getString("TXT_EXPAND_DESCRIPT"));
    showPrice(step.buyPrice);
    attachThumbnail(game(), *layout().getComponent(THUMB), Thumbnail::EXPANSION);
    layout().setText("FW_ShopPopup_size_txt", size);
    layout().setText("FW_ShopPopup_size_txt1", std::to_string(step.house));
}

void Mediator::showPlantInfo(const common::CropType& crop) {
    describe(crop.name, crop.description);
    showPrice(crop.buyPrice, {135, 50});
    showPicture(THUMB, Thumbnail::CROP, crop.id, 1);
    showTime("FW_ShopPopup_plantInfo_growingTime_txt", crop.growDuration);
    showTime("FW_ShopPopup_plantInfo_satisfaction_txt", crop.woolTimeAdd);
    showTime("FW_ShopPopup_plantInfo_freshDuration_txt", crop.freshDuration);
    showTime("FW_ShopPopup_plantInfo_eattime_txt", crop.eatDuration);
    const auto& drops = crop.dropItem.harvest;
    const auto exp = std::ranges::find(drops, Id(common::ItemType::EXP), &common::DropRow::itemId);
    layout().setText("FW_ShopPopup_plantInfo_xp_txt", std::to_string(exp == drops.end() ? 0 : exp->num));
}

// --- Names and farewells

void Mediator::initAdoptWindowSetName(const common::PetType& type) {
    layout().setState("AdoptWindowSetName");
    UiFlow::fullyFitToScreen(*layout().root());
    layout().playButtonCreateAnimation();
    showPicture(NAME_THUMB, Thumbnail::PET, type.id, PET_SCALE);
    addNameBox(layout(), PLAIN_BOX).setText(use<PetDefaultNameProxy>().getRandomName());
}

void Mediator::showRename(const common::PetRecord& pet) {
    showPicture(NAME_THUMB, Thumbnail::PET, pet.petTypeId, PET_SCALE);
    addNameBox(layout(), PLAIN_BOX).setText(pet.name);
}

void Mediator::showFreeRename(const common::PetRecord& pet) {
    showPicture(NAME_THUMB, Thumbnail::PET, pet.petTypeId, PET_SCALE);
    addNameBox(layout(), FREE_BOX).setPlaceholder(use<LocalizeManager>().getString("WANTED_NAME_TXT"));
    layout().setVisible("FW_ShopPopup_setName_cancel_btn", false);
}

std::string Mediator::typedName() const {
    return std::string(layout().getComponent(NAME_HOLDER)->findChild(NAME_BOX)->text());
}

void Mediator::showFarewell(const common::PetRecord& pet) {
    UiFlow::fullyFitToScreen(*layout().root());
    layout().setText("sellpet_title_label", use<LocalizeManager>().getString("TXT_SELLPET_TITLE", pet.name));
    showPicture("sellpet_thumb", Thumbnail::PET, pet.petTypeId, 0.75f);
}

// --- What the states share

void Mediator::describe(const std::string& title, const std::string& description) {
    layout().setText("FW_ShopPopup_title", title);
    layout().setText("FW_ShopPopup_descript_txt", description);
}

void Mediator::showPicture(const char* holder, Thumbnail kind, const Id& id, float scale) {
    attachThumbnail(game(), *layout().getComponent(holder), kind, id, scale);
}

void Mediator::showTime(const char* label, int seconds) {
    layout().setText(label, use<TimeTexts>().getTimeFormatBySec(seconds));
}

void Mediator::showPrice(const Prices::Price& rows, engine::Point position) {
    auto& panel = use<BuyPriceListUIHandler>();
    panel.BuyPriceShow(
        position, rows, [this] { use<ShopPopupUIHandler>().BuyProcess(); }, *layout().root());
    panel.customCloseCallback = whileOpen([this] { hide(); });
}

}
