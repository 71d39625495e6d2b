/*
 * Fills the recipe popup when it shows a spell for combining sheep, and takes the player from a
 * page of the recipe to the finished request. The popup holds the recipe and page number, and this
 * module draws from them whenever the popup opens, refreshes or turns a page. A cost that isn't
 * met leads to the shop, with a way back to the same page. Once costs are met and a suitable pet
 * is there, the button opens a picker, a choice there asks for confirmation, and combine() checks
 * the pet again before it sends the command.
 */
#include "game/features/crafting/SheepFace.h"

#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "game/features/crafting/CombinationPopupMediator.h"
#include "game/features/crafting/CraftCommands.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/lib/Answer.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/insertComma.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::PriceRow;

namespace {

constexpr const char* POPUP = CombinationPopupMediator::LAYOUT;
constexpr const char* STATE = CombinationPopupMediator::Popup_Sheep;
constexpr const char* PICKER = "SelectCombinationSheepUI";
constexpr engine::Color WHITE{255, 255, 255}, PINK{255, 200, 255}, LIGHT_RED{255, 122, 122},
    BROWN{128, 78, 37};

std::string percentOf(double probability) {
    char text[32];
    // Fourteen significant digits hide the rounding error of the multiplication: 0.07 * 100 is
    // slightly more than 7 as a double, but prints as 7. Fractions stay, so 0.125 gives 12.5.
    std::snprintf(text, sizeof text, "%.14g", probability * 100);
    return text;
}

}

SheepFace::SheepFace(Game& game)
    : Module(game)
    , costs_(game, {.cell = "SquareSlotUI",
                    .state = "CombinationSheepCostSlot",
                    .fill = [this](Cell& cell, const PriceRow& cost) { makeCostSlot(cell, cost); },
                    .tap = [this](Cell&, const PriceRow& cost) { selectCostSlot(cost); }})
    , sheepList_(game, {.cell = "SquareSlotUI",
                        .state = "SelectCombinationSheepListSlot",
                        .fill =
                            [&game](Cell& cell, const PetRecord& pet) {
                                cell.root()->setPosition({0, 8}); // the card is taller than its layout
                                cell.setText("name", pet.name);
                                attachThumbnail(game, cell.at("thumb"), Thumbnail::PET, pet.petTypeId);
                            },
                        .tap = [this](Cell&, const PetRecord& pet) { onTouchSheepCombinationBtn(pet); }}) {
    using enum UiEventKind;
    static constexpr Binding<SheepFace> BINDINGS[] = {
        {POPUP, STATE, "FW_prevPageBtn", TOUCH_END, &SheepFace::onTouchPrevBtn},
        {POPUP, STATE, "FW_nextPageBtn", TOUCH_END, &SheepFace::onTouchNextBtn},
        {POPUP, STATE, "isExist", TOUCH_END, &SheepFace::notExistButton},
        {POPUP, STATE, "combinationBtn", TOUCH_END, &SheepFace::combinationBtn},
        {PICKER, "default", "closeBtn", TOUCH_END, &SheepFace::closePicker},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    const auto update = [this] {
        // The popup also shows crafts, whose recipes need not have pages, so this must not run in
        // that state.
        if (popup().shows(STATE)) updatePopupInfoBySheepCombinationInfo();
    };
    observe(CombinationPopupMediator::OPENED, update);
    observe(CombinationPopupMediator::REFRESH, update);
    // The picker hangs from the popup's root, so it goes when the popup is reset.
    observe(CombinationPopupMediator::RESET, [this] { closePicker(); });
}

CombinationPopupMediator& SheepFace::popup() const { return use<CombinationPopupMediator>(); }

// --- The page

void SheepFace::updatePopupInfoBySheepCombinationInfo() {
    Layout& layout = popup().layout();
    const common::RecipePage& page = popup().currentPage();
    const auto pages = popup().shown().recipe.codi.size();
    layout.setText("page", std::to_string(popup().shown().page) + "/" + std::to_string(pages));
    // With a single page there is nowhere to turn.
    for (const char* arrow : {"FW_prevPageBtn", "FW_nextPageBtn"}) layout.setVisible(arrow, pages > 1);
    showBreed("originThumb", "originName", page.src);
    showBreed("targetThumb", "targetName", page.dst);
    // The tint is only a hint. The button can still be tapped, and combinationBtn() makes the same
    // check itself.
    layout.at("combinationBtn").setColor(canCombiantionSheep() ? WHITE : PINK);
    // In spite of its name, this shows when no pet is fit to combine. A tap on it tells the player
    // why.
    layout.setVisible("isExist", candidates().empty());
    costs_.show(layout, "costList", page.cost);
}

void SheepFace::showBreed(const char* thumb, const char* name, const Id& petTypeId) const {
    attachThumbnail(game(), popup().layout().at(thumb), Thumbnail::PET, petTypeId);
    popup().layout().setText(name, use<Prices>().nameOf({common::Attr::PET, petTypeId}));
}

void SheepFace::turnPage(int step) {
    // The page number lives in the popup, so it is changed there first and the redraw then reads
    // the new page.
    popup().setPetCodiBookPage(popup().shown().page + step);
    updatePopupInfoBySheepCombinationInfo();
}

// --- Costs

bool SheepFace::isCovered(const PriceRow& cost) const { return use<Prices>().heldOf(cost) >= cost.amount; }

void SheepFace::makeCostSlot(Cell& cell, const PriceRow& cost) const {
    attachThumbnail(game(), cell.at("icon"), thumbnailOfRow(cost.attr), cost.id);
    cell.setText("name", use<Prices>().nameOf(cost));
    cell.setVisible("alert", !isCovered(cost));
    // The mark does the same as a tap on the slot. It captures the cost by value, since the
    // reference ends with this call.
    cell.onTap("alert", [this, cost] { selectCostSlot(cost); });
    cell.setText("num", insertComma(cost.amount));
    cell.at("num").setColor(isCovered(cost) ? BROWN : LIGHT_RED);
}

// Only items can be bought from here.
void SheepFace::selectCostSlot(const PriceRow& cost) const {
    const auto* item =
        cost.attr == common::Attr::ITEM ? use<EnvironmentData>().itemTypeList.find(cost.id) : nullptr;
    // Other kinds of cost leave item null. They, unknown items and costs already met do nothing on
    // a tap.
    if (!item || isCovered(cost)) return;
    if (item->id == common::ItemType::MONEY) return use<ScreenLinks>().questGotoUrlParser("ui://shop/gold");
    // Takes a copy of the recipe and page while the popup is still open, so that the same page can
    // be shown again after the shop.
    const auto comeBack = [this, shown = popup().shown()](bool wasShort) {
        if (!wasShort) popup().show(shown);
    };
    // Offers just the shortfall: a cost of 5 with 2 available asks for 3.
    const auto missing = cost.amount - use<ItemListProxy>().getAvailableItemNum(cost.id);
    use<ShopPopupWindowMediator>().show(offer::BuyMaterial{*item, static_cast<int>(missing), comeBack});
    popup().close();
}

// --- Combining

std::vector<PetRecord> SheepFace::candidates() const {
    auto pets = use<OwnerPetListProxy>().getFullQualityPetsByTypeId(popup().currentPage().src);
    // Works on a local copy, so pets that are away stay in the player's own list.
    std::erase_if(pets, common::isAway);
    return pets;
}

bool SheepFace::canCombiantionSheep() const {
    // The pet and the costs must both be there. A page without costs passes the second test, as
    // all_of is true for an empty list.
    return !candidates().empty() &&
           std::ranges::all_of(popup().currentPage().cost,
                               [this](const PriceRow& cost) { return isCovered(cost); });
}

void SheepFace::notExistButton() {
    // Searches again without removing pets that are away. An empty result means no full-quality
    // pet of this breed; otherwise the ones found are away, and the message says so.
    const auto pets = use<OwnerPetListProxy>().getFullQualityPetsByTypeId(popup().currentPage().src);
    use<MessageBox>().tell(pets.empty() ? "COMBINATION_MSG7" : "COMBINATION_AWAY");
}

void SheepFace::combinationBtn() {
    // Needed because the button stays active when it is tinted, and the picker would otherwise
    // open with nothing to choose or with costs unpaid.
    if (!canCombiantionSheep()) return;
    picker_ = std::make_shared<Layout>(game(), PICKER);
    picker_->setState("default");
    popup().layout().root()->add(picker_->root(), 100);
    CustomAction::runWindowOpenAction(game(), picker_->at("background"));
    const auto sheep = candidates();
    sheepList_.show(*picker_, "sheeplist", sheep);
    // If the list isn't full, its cards stand in the middle.
    constexpr float CARD = 72;
    engine::Node& list = picker_->at("sheeplist");
    // Three cards in a list 360 wide leave 360 - 72 * 3 = 144, so the list moves right by 72. The
    // layout is new at each opening, so these shifts don't add up. A list that is full or
    // overflows stays where it is.
    const float spare = list.size().width - CARD * static_cast<float>(sheep.size());
    if (spare > 0) list.setPosition(list.position() + engine::Point{spare / 2, 0});
}

void SheepFace::closePicker() {
    // Empties picker_ first, while the temporary keeps the layout alive until its root is removed.
    // Without a picker this does nothing, so it can be called at any reset.
    if (picker_) std::exchange(picker_, nullptr)->root()->removeFromParent();
}

void SheepFace::onTouchSheepCombinationBtn(const PetRecord& chosen) const {
    const auto& texts = use<LocalizeManager>();
    // Passes on the pet's id and not the record, because the player may answer much later.
    // combine() looks the pet up afresh.
    use<MessageBox>().confirm(
        texts.getString("COMBINATION_MSG9", percentOf(popup().currentPage().probability)),
        texts.getString("COMBINATION_TXT"), texts.getString("COMBINATION_MSG10"),
        [this, petId = chosen.petId] { combine(petId); });
}

void SheepFace::combine(const Id& petId) const {
    const PetRecord* pet = use<OwnerPetListProxy>().getPet(petId);
    // While the question was open the pet may have gone, or the popup may have closed or changed
    // to another state. The current page would then be the wrong one to send.
    if (!pet || !popup().shows(STATE)) return;
    if (pet->state == common::PetState::EAT) return use<MessageBox>().tell("COMBINATION_MSG12");
    const DoCombinationCmd command(popup().shown().recipe.id, *pet, popup().currentPage().dst,
                                   use<OwnerFarmInfoProxy>()->farmId);
    // The key is made before the request, so the callback needs no pointer into the pet list,
    // which may have changed by then.
    runAsyncCmd(command, {.busy = true}, [this, key = makePetId(*pet)](const Answer& answer) {
        // The effect is reserved only if the request succeeded, but the popup closes either way.
        if (answer.ok()) use<EffectStateProxy>().reserveEffect({EffectStateProxy::PET_UPGRADE, key});
        popup().close();
    });
}

}
