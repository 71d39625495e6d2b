/*
 * Paints products and prizes onto the cards of the shop's tabs and detail lists. Cards are used
 * again for other products, so each painter calls begin first, which sets the card's state and
 * resets the shared parts, and then changes what differs. setShopSlotByInfo picks the painter by
 * the product's type and adds the lock cover at the end; the detail lists have their own entry
 * points and check locks from the type record. The place of the price often holds something else,
 * such as a growing time, a size or a mark.
 */
#include "game/features/shop/ShopCards.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "common/rules/Prices.h"
#include "engine/Label.h"
#include "game/features/shop/ShopPetListPopupMediator.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/lib/Config.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/insertComma.h"
#include "game/model/TimeTexts.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "lanholm/App.h"
#include "lanholm/DeviceData.h"
#include "lanholm/pim/PimObject.h"

#include <sstream>

namespace game {

using common::Attr;

namespace {

constexpr const char *COST = "FW_shopSlot_cost_txt", *COST_ICON = "FW_shopSlot_cashIcon",
                     *COST_BACK = "FW_shopSlot_price_back", *INFO = "FW_shopSlot_inform_bg",
                     *LOCK = "FW_shopSlot_unlock", *WISH_BADGE = "FW_shopSlot_cropCnt_Btn";
constexpr int CHARGE_BONUS_PICTURE = 11; // an item type

// Undoes what the card's last product has left.
void begin(Cell& card, const char* state, const std::string& name) {
    // The painters rely on this start: base and price line shown; info button, lock, wish badge
    // and ticket hidden. A shared part that a new painter shows or hides has to be reset here too,
    // or it stays that way for the card's next product.
    card.setState(state);
    card.setText("FW_shopSlot_name", name);
    card.setText("FW_shopSlot_petClassNum", "");
    for (const char* id : {"FW_shopSlot_Base", COST, COST_ICON, COST_BACK}) card.setVisible(id, true);
    for (const char* id : {INFO, LOCK, WISH_BADGE, "FW_shopSlot_ticketIcon"}) card.setVisible(id, false);
}

void showPicture(Game& game, Cell& card, Thumbnail kind, const Id& id = {}, std::optional<float> scale = {}) {
    attachThumbnail(game, card.at("FW_shopSlot_thumb"), kind, id, scale);
}

void hidePrice(Cell& card) {
    for (const char* id : {COST, COST_ICON, COST_BACK}) card.setVisible(id, false);
}

// Replaces a price that is already on the card, so it must come after the cost text is set. One
// ticket pays, whatever the cost was.
void showTicketPrice(Cell& card) {
    card.setText(COST, "1");
    card.setVisible(COST_ICON, false);
    card.setVisible("FW_shopSlot_ticketIcon", true);
}

void showInfoButton(Cell& card, std::function<void()> onTap) {
    card.setVisible(INFO, true);
    card.onTap(INFO, std::move(onTap));
}

// Has to follow begin, which hides the cover again.
void showCover(Cell& card, std::string reason) {
    card.setText("unlockDesc", std::move(reason));
    card.setVisible(LOCK, true);
}

void showPlaceholder(Cell& card) {
    begin(card, "shopSlotBase", "no more item.");
    card.setText(COST, "0");
    // begin leaves the last picture in place, and no new one is attached here.
    card.at("FW_shopSlot_thumb").removeAllChildren();
    card.setVisible("FW_shopSlot_Base", false);
}

}

void showRareness(Layout& layout, std::string_view holder, int rareness, float scale, const float (&x)[5]) {
    const engine::NodePtr node = layout.getComponent(holder);
    if (!node) return;
    // A rareness outside 1 to 5 counts as 1, which also keeps the index into x in range: both 0
    // and 7 draw one star at x[0].
    const int count = rareness >= 1 && rareness <= 5 ? rareness : 1;
    node->removeAllChildren();
    // The picture for five stars has no number in its name: rareness 3 loads star3.pim, rareness 5
    // loads star.pim.
    const auto stars = node->add(Lanholm::PimObject::create(
        "UI/lamb_info/star" + (count == 5 ? std::string() : std::to_string(count)) + ".pim"));
    stars->setScale(scale);
    stars->gotoRatio(1);
    stars->setAnchorPoint(0, 0);
    // x holds the left edge for one to five stars. With the offsets of the pet cards, {23, 17, 12,
    // 6, 0}, three stars start at 12 and five at 0, so a shorter row starts further right.
    stars->setPosition({x[count - 1], 0});
}

std::string ShopCards::text(const char* key) const { return use<LocalizeManager>().getString(key); }

// --- The tabs

void ShopCards::setShopSlotByInfo(Cell& card, const Product& product) const {
    // Overloading on the type held by the variant chooses the painter, so a new kind of product
    // needs a paint of its own. The lock is looked up afterwards, because each painter resets the
    // cover.
    std::visit([&](auto offer) { paint(card, offer); }, product);
    const auto& products = use<ShopProducts>();
    if (products.checkShopSlotLocked(product)) showCover(card, products.lockText(product));
}

void ShopCards::paint(Cell& card, common::FieldType field) const {
    const bool isCash = field == common::FIELD_TYPE_CASH;
    begin(card, "shopSlotPlant", text(isCash ? "NEW_CASHSLOT_TXT" : "NEW_SLOT_TXT"));
    showPicture(game(), card, isCash ? Thumbnail::CANDY_FIELD : Thumbnail::GOLD_FIELD);
    card.setText(COST, insertComma(use<ShopProducts>().priceOf(field)));
    card.setImage(COST_ICON, isCash ? "UI/shop/cash_s__50p.png" : "UI/shop/slot_icon/icon_getmoney__50p.png");
    // Only the field for cash has an info button; on the other one begin has left it hidden.
    if (!isCash) return;
    showInfoButton(card, [this] {
        use<MessageBox>().show({.text = text("PLANTINFO_MSG2"),
                                .kind = MessageBox::Kind::CONFIRMATION,
                                .title = text("PLANTINFO_MSG1"),
                                .caption = text("OK_TXT"),
                                .warning = text("PLANTINFO_MSG3")});
    });
}

void ShopCards::paint(Cell& card, const common::CropType* crop) const {
    begin(card, "shopSlotPlant", crop->name);
    showPicture(game(), card, Thumbnail::CROP, crop->id);
    // Crops show how long they grow where other cards show a price, and the icon is changed to
    // match.
    card.setText(COST, use<TimeTexts>().getTimeFormatBySec(crop->growDuration));
    card.setImage(COST_ICON, "UI/shop/slot_icon/icon_duration__50p.png");
    // The tap keeps the pointer and not a copy, so the crop type has to live as long as the card
    // can be tapped.
    showInfoButton(card, [this, crop] { use<ShopPopupWindowMediator>().show(offer::PlantInfo{*crop}); });

    const int wishes = countWishesFor(*crop);
    card.setVisible(WISH_BADGE, wishes > 0);
    card.setText("FW_shopSlot_cropCnt_label", std::to_string(wishes));
    card.onTap(WISH_BADGE, [this] {
        use<MessageBox>().show({.text = text("WANT_CROP_TXT1"),
                                .kind = MessageBox::Kind::WISHED_CROP,
                                .title = text("WANT_CROP_TXT")});
    });
}

int ShopCards::countWishesFor(const common::CropType& crop) const {
    return use<CurrentPetListProxy>().getHungryPetList()[crop.id];
}

void ShopCards::paint(Cell& card, const common::PetClassType* family) const {
    begin(card, "shopSlotBase", family->name);
    showPicture(game(), card, Thumbnail::PET_CLASS, family->id, 1);
    // A family is no product with a price, so the number of its pets takes the place of the price
    // line. Deco categories do the same.
    showGroupSize(card, use<PetTypeInfoProxy>().getPetListByClass(family->id).size());
}

void ShopCards::paint(Cell& card, const common::DecoTypicalType* category) const {
    begin(card, "shopSlotBase", category->name);
    showPicture(game(), card, Thumbnail::DECO, category->decoTypeId);
    showGroupSize(card, use<ShopProducts>().getDecoList(category->type).size());
}

void ShopCards::showGroupSize(Cell& card, std::size_t size) const {
    hidePrice(card);
    card.setText("FW_shopSlot_petClassNum",
                 use<LocalizeManager>().getString("TXT_PET_CLASS_NUM", static_cast<int64_t>(size)));
}

void ShopCards::paint(Cell& card, const common::DecoType* house) const {
    begin(card, "shopSlotHouse", house->name);
    showPicture(game(), card, Thumbnail::DECO, house->id);
    card.setText(COST, sizeText(house->sizeX, house->sizeY));
}

void ShopCards::paint(Cell& card, const common::EtcItemType* item) const {
    begin(card, "shopSlotItem", item->name);
    showPicture(game(), card, Thumbnail::ITEM, item->id);
    hidePrice(card);
    // The price line stays hidden unless this is a craft item that the player has. Then the text
    // and its background come back for the owned mark, without the icon.
    if (!item->isCraft || !use<ItemListProxy>().isHaveItem(item->id)) return;
    for (const char* id : {COST, COST_BACK}) card.setVisible(id, true);
    card.setText(COST, text("RECIPE_OWNED_MARK"));
}

void ShopCards::paint(Cell& card, const common::ExtendCost* step) const {
    // The farm is square, so sizeTo serves for both sides. The place of the price shows
    // step->house, and tapping the house button tells the player about the limit on houses.
    begin(card, "shopSlotExtendNew", sizeText(step->sizeTo, step->sizeTo));
    showPicture(game(), card, Thumbnail::EXPANSION);
    card.setText(COST, std::to_string(step->house));
    card.onTap("FW_shopSlot_house_btn", [this] { use<MessageBox>().tell("MAX_HOUSE_BUILD_TXT"); });
}

void ShopCards::paint(Cell& card, const common::CandyInfo* pack) const {
    begin(card, "shopSlotCandy", pack->name);
    showPicture(game(), card, Thumbnail::CANDY, pack->id);
    card.setText(COST, priceText(pack->cost));
    showCandyBonus(card, *pack);
}

void ShopCards::showCandyBonus(Cell& card, const common::CandyInfo& pack) const {
    // While it isn't known whether the player has ever paid, they count as having done so, and the
    // first-time bonus isn't promised.
    const bool charged = use<OwnerInfoProxy>().getAlreadyChargedUser().value_or(true);
    // The shared price rule gives the total, and the card shows the part above candyNum as the
    // bonus. With 100 candies and a total of 130 the text begins "[100+30".
    const int total = common::candiesOf(pack, !charged);
    card.setText("candyNum", "[" + std::to_string(pack.candyNum) + "+" +
                                 std::to_string(total - pack.candyNum) + text("CANDY_TXT") + "]");

    // A first purchase shows the badge even for a pack without a bonus of its own; later ones need
    // bonusCandy above 0.
    card.setVisible("BonusCandy_sprite", !charged || pack.bonusCandy > 0);
    auto& label = card.at<engine::Label>("BonusCandy_label");
    engine::Font font = label.font();
    font.size = charged ? 10 : 7;
    label.setFont(font);
    // Taken from the card's row and not from the pack: row 0 gives 30, row 3 gives 42. The order
    // of the packs in the list therefore decides which percentage stands on which pack.
    const int percent = 30 + 4 * card.row();
    label.setText(charged ? "bonus+" + std::to_string(pack.bonusCandy)
                          : use<LocalizeManager>().getString("FIRST_TIME_BONUS_CHARGE_SLOT_TXT", percent));
}

// Japanese gets yen and Korean gets won, except on iOS, where Korean falls through to dollars like
// the remaining languages. The text carries no currency sign.
std::string ShopCards::priceText(const common::CandyCost& cost) const {
    const std::string language = use<Config>().currentLanguage;
    if (language == "ja") return insertComma(static_cast<int64_t>(cost.JPY));
    if (language == "ko" && game().app().device().getMeta("platform") != "ios")
        return insertComma(static_cast<int64_t>(cost.KRW));
    // The stream's default format keeps the cents that are needed and drops zeros at the end: 4.99
    // stays 4.99, while 5.0 becomes 5.
    std::ostringstream dollars;
    dollars << cost.USD;
    return dollars.str();
}

void ShopCards::paint(Cell& card, const common::GoldInfo* pack) const {
    begin(card, "shopSlotGold", pack->name);
    showPicture(game(), card, Thumbnail::GOLD, pack->id);
    card.setText("GoldNum", "[" + std::to_string(pack->goldNum) + text("GOLD_TXT") + "]");
    card.setText(COST, insertComma(pack->cost));
}

void ShopCards::paint(Cell& card, const common::GotchaType* gotcha) const {
    begin(card, "shopSlotGotcha", gotcha->name);
    const bool isBox = use<MysteryBoxTypeInfoProxy>().isBox(gotcha->id);
    // A mystery box has its picture among the pets, so the same id is looked up as a different
    // kind of thumbnail.
    showPicture(game(), card, isBox ? Thumbnail::PET : Thumbnail::GOTCHA, gotcha->id, 1);
    card.setText(COST, insertComma(gotcha->cost));
    // Comes after the cost, because the ticket price overwrites that text.
    if (use<ShopProducts>().paysWithTicket(gotcha->useTicket)) showTicketPrice(card);
    showInfoButton(card, [this, gotcha] { use<ShopPetListPopupMediator>().show(*gotcha); });
}

// --- The detail lists

void ShopCards::showLock(Cell& card, const std::optional<common::LockBy>& lock) const {
    const auto& locks = use<LockConditions>();
    if (locks.isLock(lock)) showCover(card, locks.lockText(lock));
}

void ShopCards::setShopPetSlotByInfo(Cell& card, const common::PetType& type) const {
    begin(card, "shopSlotPet", type.name);
    showPicture(game(), card, Thumbnail::PET, type.id, 1);
    card.setText(COST, insertComma(type.exp));
    card.setText("FW_shopSlot_wool_time", use<TimeTexts>().getTimeFormatBySec(type.totalWoolGrowingTime));
    showRareness(card, "FW_shopSlot_PetStar", type.rareness, 0.5f, {23, 17, 12, 6, 0});
    // The same card also serves as a prize in a gotcha's list. Outside the pet category it isn't
    // being sold, so no ticket price may appear even if the type has a ticket.
    const bool isForSale = use<ShopStateProxy>().getShopCategory() == ShopStateProxy::PET;
    if (isForSale && use<ShopProducts>().paysWithTicket(type.useTicket)) showTicketPrice(card);
    showLock(card, type.lockBy);
}

void ShopCards::setShopDecoSlotByInfo(Cell& card, const common::DecoType& type,
                                      std::optional<int> count) const {
    // The category tells a card for sale from a prize. It picks the card's state, and for a prize
    // it also ends the method early, before the floor and the lock are touched.
    const auto category = use<ShopStateProxy>().getShopCategory();
    const bool isHouse = category == ShopStateProxy::HOUSE;
    const bool isForSale = isHouse || category == ShopStateProxy::DECO;
    std::string name = type.name;
    if (type.lockBy && type.lockBy->minLevel)
        name +=
            (count ? " X " + std::to_string(*count) : "") + "\nlv." + std::to_string(*type.lockBy->minLevel);

    begin(card, isHouse ? "shopSlotHouse" : isForSale ? "shopSlotDeco" : "shopSlotBase", name);
    showPicture(game(), card, Thumbnail::DECO, type.id);
    // Houses and decos for sale show their size here and no price.
    card.setText(COST, isForSale ? sizeText(type.sizeX, type.sizeY) : "0");
    if (!isForSale) return;
    card.setVisible("floor", type.type != common::ItemCategory::TILE); // paving is a floor itself
    showLock(card, type.lockBy);
}

void ShopCards::makeGotchaListSlot(Cell& card, const common::GotchaContent& content) const {
    const auto& data = use<EnvironmentData>();
    const auto showPrize = [&](const std::string& name, const Id& picture) {
        // The number is added from two pieces on: num 1 gives the bare name, num 3 gives the name
        // with " X 3".
        begin(card, "shopSlotGotcha", content.num > 1 ? name + " X " + std::to_string(content.num) : name);
        showPicture(game(), card, Thumbnail::ITEM, picture);
        hidePrice(card);
    };
    // Each list is searched by id alone, so the content's type has to agree as well, or an id that
    // occurs in two lists could show the wrong prize. Content that matches none of them gets the
    // placeholder.
    if (const auto* pet = data.petTypeList.find(content.id); pet && content.type == Attr::PET)
        setShopPetSlotByInfo(card, *pet);
    else if (const auto* deco = data.decoTypeList.find(content.id); deco && content.type == Attr::DECO)
        setShopDecoSlotByInfo(card, *deco, content.num);
    else if (const auto* item = data.itemTypeList.find(content.id); item && content.type == Attr::ITEM)
        showPrize(item->name, item->id);
    else if (const auto* bonus = data.chargeBonusTypeList.find(content.id);
             bonus && content.type == Attr::CHARGE)
        showPrize(bonus->name, CHARGE_BONUS_PICTURE);
    else
        return showPlaceholder(card);
    // A prize has no price, so the background goes for pets and decos too, whose painters leave it
    // visible. The placeholder has returned before this.
    card.setVisible(COST_BACK, false);
}

}
