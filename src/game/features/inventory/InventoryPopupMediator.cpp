/*
 * Runs the popup for a single inventory record, from reading about it to placing or selling it,
 * and the notice that the inventory is full. onOpen fetches the record through takeRecord and
 * passes control to one of the init functions, each of which puts the layout into its own state.
 * The amount buttons change current_amount_ through setAmount, and the sell buttons build a
 * command for the tab the record came from and hand it to sell. The record, its type and the page
 * of the old book are kept after closing, so a later opening can return to them without naming a
 * record.
 */
#include "game/features/inventory/InventoryPopupMediator.h"

#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "game/farm/CurrentFarmMediator.h"
#include "game/features/inventory/InventoryCommands.h"
#include "game/features/inventory/InventoryHandler.h"
#include "game/features/story/DownloadEventScene.h"
#include "game/lib/CommandLauncher.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/LockConditions.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using enum InventoryOpening::State;

namespace {

using Mediator = InventoryPopupMediator;

constexpr const char* LAYOUT = "InventoryPopupUI";
constexpr const char* INFO = "InventoryPopupInfo";
constexpr const char* ANCIENT = "InventoryPopupAncientSell";
constexpr const char* FROM_SLOT = "InventoryPopupSell InventoryPopupAncientSell";
constexpr const char* SELLING = "InventoryPopupSell InventoryPopupAncientSell TempInvenPopupSell";
// The states that show a record. Besides binding the close buttons, onRefresh searches this string
// to tell them from the notices.
constexpr const char* PAGES =
    "InventoryPopupInfo InventoryPopupSell InventoryPopupAncientSell TempInvenPopupSell";
constexpr const char* NOTICES = "InventorySellConfirm InventoryCopacityShortage";

constexpr engine::Point PRICE_PANEL{50, 18}; // on the board
constexpr float POPULATION_ROW_HEIGHT = 24;
constexpr int SCENE_PRIORITY = 10, BEFORE_ALL = 0;

}

InventoryPopupMediator::InventoryPopupMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .frame = "invenBoardBg", .popsButtons = true}) {
    using enum UiEventKind;
    // The On and Off sell buttons share their handlers, so a tap on the Off one still reaches
    // sell, which answers with a message.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, INFO, "inven_sellBtn_On", TOUCH_END, &Mediator::onClickSell_inInformation},
        {LAYOUT, INFO, "inven_buildBtn", TOUCH_END, &Mediator::onClickPosition},
        {LAYOUT, FROM_SLOT, "inven_sellBtn_On", TOUCH_END, &Mediator::onClickSell_inSell},
        {LAYOUT, FROM_SLOT, "inven_sellBtn_Off", TOUCH_END, &Mediator::onClickSell_inSell},
        {LAYOUT, "TempInvenPopupSell", "inven_sellBtn_On", TOUCH_END, &Mediator::onClickTempInvenSell_inSell},
        {LAYOUT, "TempInvenPopupSell", "inven_sellBtn_Off", TOUCH_END,
         &Mediator::onClickTempInvenSell_inSell},
        {LAYOUT, SELLING, "inven_amoun_up_btn", TOUCH_END, &Mediator::onClickAmounUp},
        {LAYOUT, SELLING, "flEmptyButton4", TOUCH_END, &Mediator::onClickAmounUp},
        {LAYOUT, SELLING, "inven_amount_down_btn", TOUCH_END, &Mediator::onClickAmounDown},
        {LAYOUT, SELLING, "flEmptyButton5", TOUCH_END, &Mediator::onClickAmounDown},
        {LAYOUT, ANCIENT, "invenSell_Left_btn", TOUCH_END, &Mediator::onClickAncientLeft},
        {LAYOUT, ANCIENT, "invenSell_Right_btn", TOUCH_END, &Mediator::onClickAncientRight},
        {LAYOUT, ANCIENT, "invenSell_detail_btn", TOUCH_END, &Mediator::onClickAncientSellDetailBtn},
        {LAYOUT, PAGES, "inven_close", TOUCH_END, &Mediator::close},
        {LAYOUT, PAGES, "flEmptyButton2", TOUCH_END, &Mediator::close},
        {LAYOUT, NOTICES, "sellConfirm_close_btn", TOUCH_END, &Mediator::close},
        {LAYOUT, NOTICES, "flEmptyButton3", TOUCH_END, &Mediator::close},
        {LAYOUT, "InventorySellConfirm", "sellConfirm_btn", TOUCH_END, &Mediator::close},
        {LAYOUT, "InventoryCopacityShortage", "sellConfirm_btn", TOUCH_END, &Mediator::onClickExtend},
    };
    use<UiEvents>().bind(*this, BINDINGS);

    observe(GlobalEventHandler::RELOAD, [this] { close(); });
    observe(ShopRequests::INVENTORY_SHORTAGE, [this] {
        show({.state = POPUP_STATE_SHORTAGE, .invenType = common::InvenType::ITEM}, BEFORE_ALL);
    });
    // Names no record, so takeRecord falls back on the one shown before the scene, and the book
    // reopens at the page it was left on.
    observe(EventSceneMediator::RETURN_TO_ANCIENT_PAGE,
            [this] { show({.state = POPUP_STATE_AncientSell, .currentAncientPage = currentAncientPage_}); });
}

// --- Pages

void InventoryPopupMediator::onOpen() {
    // Checked first because this notice concerns a whole tab and has no record to look up.
    if (param().state == POPUP_STATE_SHORTAGE) return layout().setState("InventoryCopacityShortage");
    if (!takeRecord()) return close();
    switch (param().state) {
    case POPUP_STATE_INFORMATION: return initInformationWindow();
    case POPUP_STATE_SELL: return initSellWindow();
    case POPUP_STATE_TempInvenSell: return initTempInvenSellWindow();
    case POPUP_STATE_AncientSell: return initAncientSellWindow(param().currentAncientPage);
    // What remains is the confirmation that something was sold.
    default: return initSellConfirmWindow();
    }
}

// The last of a stack may have been used meanwhile, and the seconds of a time trap run down.
void InventoryPopupMediator::onRefresh() {
    // Notices have no stack to keep up to date. Passing this line also means takeRecord has
    // succeeded once, so invenFrom_ can be dereferenced below.
    if (std::string_view(PAGES).find(layout().currentState()) == std::string_view::npos) return;
    const auto stack = findStack(game(), *invenFrom_, inventory_info_.key);
    // A slot index can be filled by another type after its stack is gone, so finding the key is
    // not enough.
    if (!stack || stack->itemTypeId != inventory_info_.itemTypeId) return close();
    inventory_info_ = *stack;
    // With 5 chosen and only 3 left, the amount drops to 3. A stack that grew leaves the choice
    // alone.
    if (current_amount_ > stack->num) setAmount(stack->num);
}

// False when the record has gone while the popup waited in the queue.
bool InventoryPopupMediator::takeRecord() {
    const InventoryOpening& opening = param();
    // An opening without a key reuses the last record, and fails if there has not been one yet.
    if (!opening.decoTypeId && !opening.slotIndex) return invenFrom_ != nullptr;
    // decoTypeId takes precedence, and invenType is then ignored.
    const InventoryTab* tab =
        findInventoryTab(opening.decoTypeId ? InventoryStateProxy::tempInven : opening.invenType);
    const Id key = opening.decoTypeId ? *opening.decoTypeId : *opening.slotIndex;
    const auto stack = tab ? findStack(game(), *tab, key) : std::nullopt;
    // The members are written only after this check, so a failed opening leaves the previous
    // record whole.
    if (!stack) return false;
    invenFrom_ = tab;
    inventory_info_ = *stack;
    inventory_meta_data_ = stackTypeOf(game(), *tab, stack->itemTypeId);
    return true;
}

// Needs a record to have been taken, as invenFrom_ is null before that.
bool InventoryPopupMediator::isFromTempInven() const {
    return invenFrom_->type == InventoryStateProxy::tempInven;
}

// Returns a reference, hence the static empty list for types that are missing from the item data.
// Callers other than initAncientSellWindow index or wrap by its size.
const std::vector<common::ShepherdPage>& InventoryPopupMediator::ancientPages() const {
    static const std::vector<common::ShepherdPage> none;
    const auto* item = use<ItemTypeListProxy>().getEtcItemInfo(inventory_info_.itemTypeId);
    return item ? item->shepherd : none;
}

void InventoryPopupMediator::showRecord(const std::string& title) const {
    layout().setText("inven_title_txt", title);
    layout().setText("inven_descript_txt", inventory_meta_data_.description);
    attachThumbnail(game(), layout().at("inven_thumb"), invenFrom_->holds, inventory_info_.itemTypeId, 0.75f);
}

void InventoryPopupMediator::initInformationWindow() {
    const common::DecoType* deco = use<DecoTypeInfoProxy>().getDecoTypeInfo(inventory_info_.itemTypeId);
    if (!deco) return close();
    layout().setState(INFO);
    // Both the lock and its level are optional. A minimum level of 12 puts "lv.12 " before the
    // name, and without one the name stands alone.
    const auto minLevel = deco->lockBy ? deco->lockBy->minLevel : std::nullopt;
    showRecord((minLevel ? "lv." + std::to_string(*minLevel) + " " : "") + deco->name);
    layout().setText("inven_size_txt", std::to_string(deco->sizeX) + "x" + std::to_string(deco->sizeY));

    const bool isHouse = deco->type == common::ItemCategory::HOUSE;
    layout().setVisible("inven_population", isHouse);
    layout().setText("inven_population_txt", std::to_string(deco->population));
    // Only houses show a population. Their row takes 24 off the height of the description, while
    // the width stays.
    if (!isHouse) return;
    engine::Node& stage = layout().at("inven_descript_stage");
    stage.setSize({stage.size().width, stage.size().height - POPULATION_ROW_HEIGHT});
}

// Shared start of the three sell pages. The amount goes back to 1 each time, also when a page of
// the old book is turned. A type without a sell price gets the Off button.
void InventoryPopupMediator::enterSellPage(const char* state) {
    layout().setState(state);
    showRecord(inventory_meta_data_.name);
    setAmount(1);
    layout().setVisible("inven_sellBtn_On", !inventory_meta_data_.sellPrice.empty());
    layout().setVisible("inven_sellBtn_Off", inventory_meta_data_.sellPrice.empty());
}

void InventoryPopupMediator::initSellWindow() {
    enterSellPage("InventoryPopupSell");
    // Confirming on the price panel closes the panel and then takes the same path as the popup's
    // own sell button, so the checks in sell apply to both.
    const auto confirm = [this] {
        use<BuyPriceListUIHandler>().BuyPriceClose();
        send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
        onClickSell_inSell();
    };
    use<BuyPriceListUIHandler>().SellPriceShow(PRICE_PANEL, inventory_meta_data_.sellPrice,
                                               whileOpen(confirm), layout().at("invenBoardBg"));
}

void InventoryPopupMediator::initTempInvenSellWindow() { enterSellPage("TempInvenPopupSell"); }

void InventoryPopupMediator::initAncientSellWindow(int page) {
    // Must come before the clamp, whose upper bound would otherwise be 0, below its lower bound of
    // 1. An item without pages is sold on the ordinary page.
    if (ancientPages().empty()) return initSellWindow();
    // A page out of range moves to the nearest end: of 3 pages, 5 becomes 3 and 0 becomes 1.
    currentAncientPage_ = std::clamp(page, 1, static_cast<int>(ancientPages().size()));
    enterSellPage(ANCIENT);
    const auto& shown = ancientPages()[static_cast<size_t>(currentAncientPage_ - 1)];
    // Replaces the item's description that enterSellPage has just written, so it has to come after
    // it.
    layout().setText("inven_descript_txt", shown.script);
    EventSceneScript::prepare(shown.eventScene);
}

void InventoryPopupMediator::initSellConfirmWindow() {
    // The price panel is a separate piece of UI that changing the layout's state does not close.
    use<BuyPriceListUIHandler>().BuyPriceClose();
    layout().setState("InventorySellConfirm");
}

// --- A decoration's page

void InventoryPopupMediator::onClickSell_inInformation() {
    // The temporary inventory has its own page because its sales use another command.
    isFromTempInven() ? initTempInvenSellWindow() : initSellWindow();
}

void InventoryPopupMediator::onClickPosition() {
    const auto& ownFarm = use<OwnerFarmInfoProxy>();
    common::DecoRecord deco;
    deco.decoTypeId = inventory_info_.itemTypeId;
    deco.userId = ownFarm->userId;
    deco.farmId = ownFarm->farmId;
    // Tells where the decoration being placed comes from: its slot index, or -1 for the temporary
    // inventory, which has no slots. The record itself carries just the type and the player's own
    // farm.
    use<InventoryStateProxy>().slotBeingPlaced =
        isFromTempInven() ? -1 : static_cast<int>(inventory_info_.key.number());
    close();
    send(CurrentFarmMediator::RESTORE_FARM_POSITION);
    use<InputModeProxy>().update(InputModeProxy::DECO_MOVE_POSITION_SELECT, deco);
}

// --- Selling

void InventoryPopupMediator::setAmount(int amount) {
    // The one place that changes the amount, which keeps the text and the price panel in step with
    // it. It never goes below 1, even for an empty stack.
    current_amount_ = std::max(amount, 1);
    layout().setText("inven_amount_txt", std::to_string(current_amount_));
    use<BuyPriceListUIHandler>().SellPricePopupSetNum(current_amount_);
}

void InventoryPopupMediator::onClickAmounUp() {
    // Stops at the size of the stack, unlike the way down.
    if (current_amount_ < inventory_info_.num) setAmount(current_amount_ + 1);
}

void InventoryPopupMediator::onClickAmounDown() {
    // Going down from 1 wraps to the whole stack: with 40 held, one tap selects all 40.
    setAmount(current_amount_ > 1 ? current_amount_ - 1 : inventory_info_.num);
}

void InventoryPopupMediator::onClickSell_inSell() {
    sell(SellItemFromInventoryCmd(invenFrom_->type, inventory_info_.key, current_amount_));
}

void InventoryPopupMediator::onClickTempInvenSell_inSell() {
    // Entries of the temporary inventory are keyed by type, so the type and an amount are enough.
    sell(SellDecoFromTempInvenCmd(inventory_info_.itemTypeId, current_amount_));
}

void InventoryPopupMediator::sell(const BaseLanholmApiCmd& command) {
    const auto& locks = use<LockConditions>();
    // Both refusals happen before anything is sent and leave the popup open. The lock comes first,
    // so a locked item without a price is explained by its lock.
    if (const auto& check = inventory_meta_data_.sellCheck; check && locks.isLock(check->lockBy))
        return use<MessageBox>().tell("TXT_CANNOT_SELL_ITEM", locks.lockText(check->lockBy));
    if (inventory_meta_data_.sellPrice.empty())
        return use<MessageBox>().tell("INVENTORY_ITEM_CANNOT_SELL_TXT");

    // Success turns the popup into the confirmation, and a failed sale closes it.
    const auto onAnswer = [this](const Answer& answer) { answer.ok() ? initSellConfirmWindow() : close(); };
    runAsyncCmd(command, {.busy = true}, whileOpen(onAnswer));
}

// --- The old book

void InventoryPopupMediator::onClickAncientLeft() {
    // Wraps round: of 3 pages, left from 1 leads to 3, and right from 3 leads to 1.
    initAncientSellWindow(currentAncientPage_ > 1 ? currentAncientPage_ - 1
                                                  : static_cast<int>(ancientPages().size()));
}

void InventoryPopupMediator::onClickAncientRight() {
    initAncientSellWindow(currentAncientPage_ < std::ssize(ancientPages()) ? currentAncientPage_ + 1 : 1);
}

void InventoryPopupMediator::onClickAncientSellDetailBtn() {
    // Put together before close, while the record and page are certain to be the ones on show.
    // currentAncientPage_ starts from 1, hence the minus one.
    const SceneLaunch launch{.scene = ancientPages()[static_cast<size_t>(currentAncientPage_ - 1)].eventScene,
                             .state = SceneLaunch::ANCIENT,
                             .onlyShow = true,
                             .mode = SceneMode::ANCIENT};
    close();
    use<DownloadEventScene>().show(launch, SCENE_PRIORITY);
}

// --- A full inventory

void InventoryPopupMediator::onClickExtend() {
    // The opening's parameters are read before close ends the opening. A type without a tab just
    // closes the notice.
    const InventoryTab* tab = findInventoryTab(param().invenType);
    close(); // first, so that a recipe that waited opens below the price panel
    if (tab) use<InventoryHandler>().buyInventory(*tab);
}

}
