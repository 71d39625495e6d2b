/*
 * Draws the inventory ten cells at a time and turns taps on those cells into ticks or popups.
 * Entering a tab, a refresh and a page turn all go through initInventoryState, which stores the
 * category and the page and then has updateSlot redraw the cells. Every draw tags each cell with
 * its place in the tab, and a later tap uses that tag to look the stack up in a freshly read list.
 * The page is remembered per tab here, while the category and the ticks live in shared proxies, so
 * they must be stored before anything calls currentTab.
 */
#include "game/features/inventory/InventoryPagingHandler.h"

#include "common/rules/Prices.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/features/inventory/TempInvenListProxy.h"
#include "game/features/inventory/selectSellItemInfoProxy.h"
#include "game/hud/MainUI.h"
#include "game/lib/Answer.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::SLOTS_PER_PAGE;
using enum InputModeProxy::Mode;

namespace {

using Handler = InventoryPagingHandler;

constexpr int EMPTY_PLACE = 90; // opacity: it must not look like a card to tap
// With ten slots to a page this gives two rows of five.
constexpr int COLUMNS = 5, ROWS = SLOTS_PER_PAGE / COLUMNS;
constexpr int ANCIENT_ITEM = 648;

// An item stack of 3 reads "3/99" with a capacity of 99 and "3/∞" with a capacity of 0, since zero
// or less counts as no limit. Tabs without slots show the bare number.
std::string countText(const InventoryTab& tab, const Stack& stack, int capacity) {
    const std::string num = std::to_string(stack.num);
    if (!tab.hasSlots) return num;
    return num + "/" + (capacity <= 0 && !tab.holdsDecos() ? "∞" : std::to_string(capacity));
}

}

InventoryPagingHandler::InventoryPagingHandler(Game& game)
    : HudScreen(game, {INVENTORY_DECO_WINDOW, INVENTORY_ITEM_WINDOW, INVENTORY_FUNCTIONAL_WINDOW,
                       INVENTORY_TEMPINVEN_WINDOW}) {
    using enum UiEventKind;
    static constexpr Binding<Handler> BINDINGS[] = {
        {"MainUI", STATES, "closeInvenBtn", TOUCH_END, &Handler::close},
        {"MainUI", STATES, "flEmptyButton10", TOUCH_END, &Handler::close},
        {"MainUI", STATES, "fw_leftPage_btn", TOUCH_END, &Handler::onTouchLeftBtn},
        {"MainUI", STATES, "fw_rightPage_btn", TOUCH_END, &Handler::onTouchRightBtn},
        {"InventorySlotUI", "InventorySlotDeco InventorySlotItem InventorySlotFunctional", "invenSlotBtn",
         TOUCH_END, &Handler::onTouchEndInventorySlot},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

// The result is dereferenced unchecked, so the stored category must be one that has a tab.
// initInventoryState keeps to this by storing only the type of the tab it was given.
const InventoryTab& InventoryPagingHandler::currentTab() const {
    return *findInventoryTab(use<InventoryStateProxy>().getInventoryCategory());
}

// A tab that has not been drawn yet has no entry and counts as being on page 1.
int InventoryPagingHandler::currentPage(const InventoryTab& tab) const {
    const auto page = currentPages_.find(tab.type);
    return page == currentPages_.end() ? 1 : page->second;
}

// There is always a page after the full ones: that is where more slots are bought.
int InventoryPagingHandler::pageCount(const InventoryTab& tab) const {
    const int held = static_cast<int>(stacksOf(game(), tab).size());
    // A tab can hold more stacks than it has slots, and those need pages as well. With 20 slots
    // and 15 stacks, 20 / 10 + 1 gives 3 pages, the third one locked. With 10 slots and 20 stacks,
    // the minus one makes it 19 / 10 + 1 = 2, so the full second page is not followed by a blank
    // one.
    const int places =
        tab.hasSlots ? std::max(use<InventoryListProxy>().getInventorySlotNum(tab.type), held - 1) : held;
    return places / SLOTS_PER_PAGE + 1;
}

// --- Drawing

void InventoryPagingHandler::onTabEnter() {
    // The current mode must belong to one of the tabs, because the search result is used without a
    // check. The addresses can be compared since the span refers to the one table in
    // InventoryTabs.cpp.
    const auto tabs = inventoryTabs();
    const auto entered =
        std::ranges::find(tabs, use<InputModeProxy>().currentInputMode(), &InventoryTab::mode);
    for (const InventoryTab& tab : tabs) showTab(layout(), tab.button, &tab == &*entered);
    if (entered->type != use<InventoryStateProxy>().getInventoryCategory()) // the ticks are another tab's
        use<selectSellItemInfoProxy>().setSelectMode(false);
    if (!entered->hasSlots) send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    // Must follow the category comparison above: this call overwrites the stored category, after
    // which the tabs would look the same and old ticks would stay.
    initInventoryState(*entered, 1);
    showTimeLeft();
}

// No page is passed, so the player stays on the page being read unless it no longer exists.
void InventoryPagingHandler::onRefresh() {
    initInventoryState(currentTab());
    showTimeLeft();
}

void InventoryPagingHandler::initInventoryState(const InventoryTab& tab, std::optional<int> page) {
    MainUI& hud = use<MainUI>();
    // The temporary tab and its button exist only while something is set aside. If it empties
    // while on show, the mode switches to the decorations and the function returns before the
    // temporary category is stored.
    const bool hasSetAside = use<TempInvenListProxy>().getListNum() > 0;
    hud.setVisible("tempInven_btn", hasSetAside);
    if (!hasSetAside && tab.type == InventoryStateProxy::tempInven)
        return use<InputModeProxy>().update(INVENTORY_DECO_WINDOW);

    use<InventoryStateProxy>().setInventoryCategory(tab.type);
    use<selectSellItemInfoProxy>().forgetGoneStacks(tab);
    hud.setVisible("invenSeleteSell_btn", use<selectSellItemInfoProxy>().getSelectMode());
    // A sale may have taken the last page away.
    currentPages_[tab.type] = std::min(page.value_or(currentPage(tab)), pageCount(tab));
    // Category and page are kept even while the screen is closed. Only the drawing needs it to be
    // open.
    if (isOpen()) updateSlot(tab, currentPage(tab));
}

void InventoryPagingHandler::updateSlot(const InventoryTab& tab, int page) {
    const engine::NodePtr container = layout().getComponent("fwQVN_InventorySlot_OldGroup");
    if (!container) return;
    const int count = pageCount(tab);
    layout().setText("fw_page_txt", std::to_string(page) + "/" + std::to_string(count));
    layout().setVisible("fw_leftPage_btn", page > 1);
    layout().setVisible("fw_rightPage_btn", page < count);

    const std::vector<Stack> stacks = stacksOf(game(), tab);
    const int held = static_cast<int>(stacks.size());
    // Places up to this number are usable. Without slots it equals the stacks held, so no cell
    // there counts as empty and the rest of the page takes the locked state.
    const int open = tab.hasSlots ? use<InventoryListProxy>().getInventorySlotNum(tab.type) : held;
    for (int cell = 0; cell < SLOTS_PER_PAGE; ++cell) {
        // Positions count from 1 across the whole tab: the cell with index 3 on page 2 is 10 + 3 +
        // 1 = 14. With 20 slots and 15 stacks, that page has 11 to 15 filled and 16 to 20 dimmed.
        const int position = (page - 1) * SLOTS_PER_PAGE + cell + 1;
        const bool isEmpty = position > held && position <= open;
        Layout& slot = slotAt(*container, cell);
        slot.setState(position <= open ? tab.slotState : tab.lockedState);
        // onTouchEndInventorySlot reads this tag to find the stack, so it has to be renewed on
        // every draw.
        slot.at("invenSlotBtn").setTag(position);
        // Cells are reused, so full opacity must be set again for one that was empty on the page
        // before.
        slot.at("invenSlotBtn").setOpacity(isEmpty ? EMPTY_PLACE : 255);
        if (position <= held)
            fillSlot(slot, tab, stacks[static_cast<size_t>(position - 1)]);
        else
            clearSlot(slot);
    }
    // Comes before the notice for an empty tab, which depends on whether the lock layer is
    // visible: the two are not shown together.
    showLock(tab, page);
    layout().setVisible("inventory_empty", stacks.empty() && !layout().isVisible("lockLayer"));
}

// Scripts tap the cells as "slot1" to "slot10". The cells stay from page to page.
Layout& InventoryPagingHandler::slotAt(engine::Node& container, int cell) const {
    const std::string id = "slot" + std::to_string(cell + 1);
    if (engine::Node* known = container.findChild(id)) return getSlotUI(game(), *known, "InventorySlotUI");
    const engine::Size size{container.size().width / COLUMNS, container.size().height / ROWS};
    const auto holder = container.add(engine::make<engine::Layer>(size));
    holder->setId(id);
    // The first five cells get a y of one cell height and the next five get zero. Cell 7 lands in
    // column 2 at y 0.
    holder->setPosition({size.width * static_cast<float>(cell % COLUMNS),
                         size.height * static_cast<float>(ROWS - 1 - cell / COLUMNS)});
    return getSlotUI(game(), *holder, "InventorySlotUI");
}

// A type unknown to the game data comes back blank, so the cell then has no name but still shows
// its count.
void InventoryPagingHandler::fillSlot(Layout& slot, const InventoryTab& tab, const Stack& stack) const {
    const StackType type = stackTypeOf(game(), tab, stack.itemTypeId);
    slot.setText("invenSlot_txt", type.name);
    slot.setText("invenSlot_num", countText(tab, stack, type.inventoryCapacity));
    attachThumbnail(game(), slot.at("invenSlot_thumb"), tab.holds, stack.itemTypeId,
                    tab.holdsDecos() ? 0.75f : 1);

    const auto& selection = use<selectSellItemInfoProxy>();
    slot.setVisible("invenCheck_bg", selection.getSelectMode());
    slot.setVisible("check_sprite", selection.isCheckInvenSlot(stack.key));
}

// Wipes what an earlier page left in the reused cell.
void InventoryPagingHandler::clearSlot(Layout& slot) const {
    for (const char* text : {"invenSlot_txt", "invenSlot_num"}) slot.setText(text, "");
    slot.at("invenSlot_thumb").removeAllChildren();
    slot.setVisible("invenCheck_bg", false);
}

// Slots are bought in order, so only the first page with locked ones offers them.
void InventoryPagingHandler::showLock(const InventoryTab& tab, int page) const {
    // With 20 slots this is page 3, and with 25 it is page 3 too, where the first five places are
    // already open. Later pages get the label in place of the button.
    const int firstLockedPage = use<InventoryListProxy>().getInventorySlotNum(tab.type) / SLOTS_PER_PAGE + 1;
    layout().setVisible("lockLayer", tab.hasSlots && page >= firstLockedPage);
    layout().setVisible("unlock_btn", page == firstLockedPage);
    layout().setVisible("unlock_label", page > firstLockedPage);
}

// Does nothing on the other tabs. When no expiry time is known the text is blanked, so an old one
// does not linger.
void InventoryPagingHandler::showTimeLeft() const {
    if (!use<InputModeProxy>().is({INVENTORY_TEMPINVEN_WINDOW})) return;
    const auto& texts = use<LocalizeManager>();
    const auto seconds = use<OwnerInfoProxy>().getRemainTempInvenExpireTime();
    layout().setText("tempInven_remainTime_txt",
                     seconds ? texts.getString("PET_STATUS_REMAIN_TIME", texts.getTimeFormatBySec(*seconds))
                             : "");
}

// --- Taps

void InventoryPagingHandler::turnPage(int step) {
    // A step past either end is ignored, not wrapped round.
    const InventoryTab& tab = currentTab();
    const int page = currentPage(tab) + step;
    if (page >= 1 && page <= pageCount(tab)) initInventoryState(tab, page);
}

void InventoryPagingHandler::onTouchEndInventorySlot(const UiEvent& tap) {
    const InventoryTab& tab = currentTab();
    const std::vector<Stack> stacks = stacksOf(game(), tab);
    const int position = tap.component->tag();
    // Empty and locked cells can be tapped too, and the list may have shrunk since the draw. Both
    // cases end here, before the position is used as an index.
    if (position > std::ssize(stacks)) return;
    const Stack& stack = stacks[static_cast<size_t>(position - 1)];

    auto& selection = use<selectSellItemInfoProxy>();
    if (!selection.getSelectMode()) return openPopup(tab, stack);
    if (!tap.layout.isVisible("invenCheck_bg")) return; // functional items can't be ticked
    selection.setSellInfoList(stack.key, stack.itemTypeId);
    // The mark is read back from the proxy, not flipped here, so the cell shows what the selection
    // really holds.
    tap.layout.setVisible("check_sprite", selection.isCheckInvenSlot(stack.key));
}

void InventoryPagingHandler::openPopup(const InventoryTab& tab, const Stack& stack) const {
    InventoryOpening opening{.state = InventoryOpening::POPUP_STATE_SELL};
    if (tab.holdsDecos())
        opening.state = InventoryOpening::POPUP_STATE_INFORMATION;
    else if (stack.itemTypeId == ANCIENT_ITEM)
        opening.state = InventoryOpening::POPUP_STATE_AncientSell;

    // The popup picks the tab by which field is set: decoTypeId means the temporary inventory, and
    // slotIndex is looked up in invenType. Exactly one of them is filled in.
    if (tab.type == InventoryStateProxy::tempInven) {
        opening.decoTypeId = stack.itemTypeId;
    } else {
        opening.invenType = tab.type;
        opening.slotIndex = stack.key;
    }
    use<InventoryPopupMediator>().show(opening);
}

}
