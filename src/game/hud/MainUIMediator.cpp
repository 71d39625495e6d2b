/*
 * Builds the command menu's rows from fixed tables and from the commands that features have set,
 * and slides the panel in and out. Entering the farm's screen runs cmd_list_init, which sizes the
 * panel, fills the list and opens it; after that the input mode folds it and lets it open again.
 * Rows are drawn by makeCommandSlot and tapped through selectCommandSlot, and both look the entry
 * up in commands_, so shownEntries leaves out an entry without a command. isOpen_ tells where the
 * panel is heading, not where it stands during a slide.
 */
#include "game/hud/MainUIMediator.h"

#include "common/records/types/Quest.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Pictures.h"
#include "engine/Touch.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/MainUI.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/UiLockInfoListProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

using Mediator = MainUIMediator;
using enum Mediator::Entry;

constexpr const char* PANEL = "cmd_pallet";
constexpr const char* LIST = "cmdlist";
constexpr const char* HANDLE = "btn_UI_On";
// A closed panel stands 50 to the left, the same distance by which moveRight() shifts the bar
// above it. The panel also reaches 10 past the screen at both ends: on a height of 320 it is 340
// tall and placed at y 330.
constexpr float CLOSED_X = -50, BEYOND_EDGES = 10, SLIDE_SECONDS = 0.4f;
constexpr float BLINK_SECONDS = 0.3f, POINTER_BESIDE = 28;
constexpr int BLINKS = 4;
constexpr engine::Color WHITE{255, 255, 255}, GREY{170, 170, 170}, HIGHLIGHT{100, 255, 255};

struct Look {
    std::string_view id;
    const char* image;
    // Of an entry that opens later: its icon until then, its lock, and the quest that its warning names.
    const char* disableImage = nullptr;
    const char* lock = nullptr;
    int quest = 0;
};

// In the order of Entry.
constexpr Look LOOKS[] = {
    {"option", "UI/main/option_button__50p.png"},
    {"guest", "UI/main/button_guest__50p.png"},
    {"friend", "UI/main/button_friend__50p.png"},
    {"record", "UI/main/recBtn.png"},
    {"achieve", "UI/main/achieveBtn.png", "UI/main/achieveBtn_gray.png", "AchieveBtn", 41},
    {"mail", "UI/main/mailBtn.png"},
    {"diary", "UI/main/diaryBtn.png", "UI/main/button_diary__50p.png", "diaryBtn", 1000},
    {"trade", "UI/main/button_trade__50p.png", "UI/main/button_trade_off__50p.png", "TradeBtn", 229},
    {"battle", "UI/main/button_vs__50p.png", "UI/main/button_vsoff__50p.png", "battleBtn", 233},
    {"make", "UI/main/makeBtn.png", "UI/main/mix_button_off__50p.png", "mixBtn", 1028},
    {"demand", "UI/main/demandBtn.png", "UI/main/demandBtn_gray.png", "productBtn", 920},
    {"quest", "UI/main/questBtn.png"},
    {"edit", "UI/main/button_edit__50p.png"},
    {"inven", "UI/main/button_inventory__50p.png"},
    {"shop", "UI/main/button_shop__50p.png"},
    {"next", "UI/friend_list/nextfriend__50p.png"},
    {"present", "UI/main/button_gift__50p.png"},
    {"home", "UI/friend_list/backhome__50p.png"},
};
// LOOKS is indexed by the value of Entry, so a new entry needs its row at the same place in both.
// The assertion compares the counts and relies on HOME staying the last entry; the order has to be
// kept by hand.
static_assert(std::size(LOOKS) == HOME + 1);

// From the bottom of the menu up.
constexpr Mediator::Entry OWNER_COMMAND_LIST[] = {OPTION, GUEST, FRIEND, RECORD, ACHIEVE, MAIL,  DIARY, TRADE,
                                                  BATTLE, MAKE,  DEMAND, QUEST,  EDIT,    INVEN, SHOP};
constexpr Mediator::Entry FRIEND_COMMAND_LIST[] = {NEXT_FRIEND, FRIEND, PRESENT, GUEST, HOME};
constexpr Mediator::Entry NPC_COMMAND_LIST[] = {NEXT_FRIEND, FRIEND, HOME};

// Id 0 stands for no menu at all and has to be tested before the negative ids, which get the short
// list without gifts and guests.
std::span<const Mediator::Entry> commandList(const CurrentFarmInfoProxy& farm) {
    if (farm.isMyFarm()) return OWNER_COMMAND_LIST;
    if (farm->userId == 0) return {};
    if (farm->userId.number() < 0) return NPC_COMMAND_LIST;
    return FRIEND_COMMAND_LIST;
}

engine::Point panelPosition(bool open) {
    return {open ? 0 : CLOSED_X, engine::Engine::get().visible().size.height + BEYOND_EDGES};
}

// Ends with `off`, so the node is back in its resting look afterwards. Four rounds of two steps of
// 0.3 seconds take 2.4 seconds.
engine::Action blink(engine::Action on, engine::Action off) {
    return action::repeatAction(action::sequence({std::move(on), std::move(off)}), BLINKS);
}

}

MainUIMediator::MainUIMediator(Game& game)
    : Module(game)
    , list_(game, {.cell = "CommandSlotUI",
                   .state = "slot",
                   .fill = [this](Cell& slot, Entry entry) { makeCommandSlot(slot, entry); },
                   .tap = [this](Cell&, Entry entry) { selectCommandSlot(entry); }}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"MainUI", "default", LIST, STATE_ENTER, &Mediator::cmd_list_init},
        {"MainUI", "default", HANDLE, TOUCH_END, &Mediator::flip},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(InputModeProxy::UPDATE, [this] { updateCommandMenuVisible(); });
    observe(COMMAND_MENU_REFRESH, [this] { refreshMenu(); });
    observe(COMMAND_MENU_CLOSE, [this] { closeMenu(); });
}

engine::NodePtr MainUIMediator::commandMenu() const { return use<MainUI>().getComponent(PANEL); }

// From the top down, as a ListView takes them.
std::vector<Mediator::Entry> MainUIMediator::shownEntries() const {
    // The tables run from the bottom up, so each entry goes in front of the ones before it. A lock
    // of style HIDE removes the row; under another style the row stays and is drawn as disabled.
    // An entry without lock information counts as not hidden.
    std::vector<Entry> shown;
    for (const Entry entry : commandList(use<CurrentFarmInfoProxy>())) {
        const auto* lock =
            LOOKS[entry].lock ? use<UiLockInfoListProxy>().getUiLockInfo(LOOKS[entry].lock) : nullptr;
        if (commands_.contains(entry) && !(lock && lock->lockStyle == common::LockStyle::HIDE))
            shown.insert(shown.begin(), entry);
    }
    return shown;
}

// Slots count from the bottom while rows() runs from the top, hence the reverse search: with all
// fifteen entries of the owner shown, "option" is slot 0 and "shop" slot 14.
std::optional<int> MainUIMediator::slotOf(std::string_view id) const {
    const std::vector<Entry>& rows = list_.rows();
    const auto found =
        std::find_if(rows.rbegin(), rows.rend(), [&](Entry entry) { return LOOKS[entry].id == id; });
    if (found == rows.rend()) return {};
    return static_cast<int>(found - rows.rbegin());
}

// --- The panel

void MainUIMediator::cmd_list_init() {
    const auto panel = commandMenu();
    if (!panel) return;
    const float height = engine::Engine::get().visible().size.height;
    panel->setSize({panel->size().width, height + 2 * BEYOND_EDGES});
    // Put in the closed place first, so that the toggle at the end has a way to slide in.
    panel->setPosition(panelPosition(false));
    engine::Node& list = use<MainUI>().at(LIST);
    list.setSize({panel->size().width - 5, height});
    list.setPosition({2, BEYOND_EDGES});
    // Has to be read before show(), which may give the list its widget. The large pictures are
    // then prepared for a new list only, not each time the rows are filled again.
    const bool isNew = !list_.widget();
    list_.show(use<MainUI>(), LIST, shownEntries());
    if (isNew) {
        backgrounds_.clear();
        for (const char* large : {"UI/paper_meadow.png", "UI/friendVisitBg", "UI/msgbox__50p.png",
                                  "UI/battle/team_stage.png", "UI/story_meadow.png"})
            backgrounds_.push_back(engine::pictures().prepare(large));
    }
    cmd_list_toggle(true);
}

void MainUIMediator::cmd_list_toggle(bool open) {
    const auto panel = commandMenu();
    if (!panel) return;
    // Set before the slide starts, so a tap on the handle during a slide turns the panel round.
    isOpen_ = open;
    engine::Node& list = use<MainUI>().at(LIST);
    // The list has to be visible while it slides in, but when closing it is hidden only by the
    // callback at the end.
    if (open) list.setVisible(true);
    // Without this, the callback of a closing slide that was cut short could still hide the list
    // of a menu that is open again.
    panel->stopAllActions();
    panel->run(action::sequence({action::moveTo(panelPosition(open), SLIDE_SECONDS),
                                 action::callback([&list, open] { list.setVisible(open); })}));
    if (open)
        use<LeftTopUIMediator>().moveRight();
    else
        use<LeftTopUIMediator>().moveLeft();
}

// A menu that is closed already gives an empty token, so one that the player has closed doesn't
// open by itself later. When a real token ends, the menu opens only if the input mode of that
// moment shows it. The caller must keep the token: dropping it at once reopens the menu.
Token MainUIMediator::fold() {
    if (!isOpen_) return {};
    send(COMMAND_MENU_CLOSE);
    return onRelease(game().whileRunning([this] {
        if (use<InputModeProxy>().shows(InputModeProxy::COMMAND_MENU)) cmd_list_toggle(true);
    }));
}

// The menu doesn't slide in anew: a letter or a quest may refresh it at any time.
void MainUIMediator::refreshMenu() {
    if (commandMenu()) list_.show(use<MainUI>(), LIST, shownEntries());
}

void MainUIMediator::updateCommandMenuVisible() {
    // An empty token must not replace the one held in hiddenByMode_. The held one would end here,
    // in a mode without the menu, and nothing would open the menu when its mode returns.
    if (!use<InputModeProxy>().shows(InputModeProxy::COMMAND_MENU)) {
        // Even if an earlier mode has folded the menu, it may be open again: it opens by itself when MainUI
        // enters the farm's screen, as after HIDE_UI.
        if (const Token folded = fold()) hiddenByMode_ = folded;
        return;
    }
    // Opens the menu again if a mode had folded it, as the current mode now shows it.
    hiddenByMode_.reset();
    const bool isMyFarm = use<CurrentFarmInfoProxy>().isMyFarm();
    // isHomeMenu_ starts empty, which equals neither true nor false, so the first pass fills the
    // menu in any case. Later passes do so only on the way between the player's own farm and
    // another.
    if (std::exchange(isHomeMenu_, isMyFarm) != isMyFarm) cmd_list_init();
}

void MainUIMediator::CommandMenuHighlight(std::optional<Entry> entry) {
    if (!entry && !highlight_) return; // the guide clears it again and again
    highlight_ = entry;
    // Draws the slots again, by which makeCommandSlot starts the new blinking and ends the old.
    list_.refresh();
    auto& touches = engine::Engine::get().touches();
    const auto list = list_.widget();
    if (!list || !entry || touches.isBusy()) return; // no row leaves a finger
    const int before = list->getScrollIndex();
    // An entry that the menu doesn't show scrolls to slot 0, the bottom row.
    list->setScrollIndex(slotOf(LOOKS[*entry].id).value_or(0));
    if (list->getScrollIndex() != before) touches.rowsMoved(list);
}

// --- The buttons

bool MainUIMediator::isLocked(Entry entry) const {
    return LOOKS[entry].lock && use<UiLockInfoListProxy>().isLocked(LOOKS[entry].lock);
}

// at() throws for an entry without a command, so ask only about entries that have one.
bool MainUIMediator::isDisabled(Entry entry) const {
    const Command& command = commands_.at(entry);
    return isLocked(entry) || (command.disableTest && command.disableTest());
}

void MainUIMediator::makeCommandSlot(Cell& slot, Entry entry) const {
    const bool disabled = isDisabled(entry);
    engine::Node &back = slot.at("back"), &icon = slot.at("Icon");
    const Look& look = LOOKS[entry];
    // A disabled entry without a picture of its own for that keeps its usual icon; the grey back
    // still marks it.
    slot.setImage("Icon", disabled && look.disableImage ? look.disableImage : look.image);
    back.setColor(disabled ? GREY : WHITE);

    const Command& command = commands_.at(entry);
    const int count = command.displayNum ? command.displayNum() : 0;
    slot.setVisible("num", count > 0);
    slot.setText("numtext", std::to_string(count));

    // A slot may be drawn again in the middle of a blink. Stopping the actions leaves the colour
    // and size of that instant, so both are set back.
    icon.stopAllActions();
    icon.setColor(WHITE);
    back.stopAllActions();
    back.setScale(1);
    // Also leaves when isHomeMenu_ or highlight_ is still empty, as an empty optional equals no
    // value.
    if (isHomeMenu_ != true || entry != highlight_) return;
    back.run(blink(action::scaleTo(1.05f, 1.05f, BLINK_SECONDS), action::scaleTo(1, 1, BLINK_SECONDS)));
    icon.run(blink(action::tintTo(HIGHLIGHT, BLINK_SECONDS), action::tintTo(WHITE, BLINK_SECONDS)));
    send(HIGHLIGHTED, slot.root(), back.position() + engine::Point{POINTER_BESIDE, 0});
}

// Only the lock bars the way here; a true disableTest greys the button but still lets func run.
// The entry must have a command, or at() throws.
void MainUIMediator::selectCommandSlot(Entry entry) {
    // An entry that is only empty for now, such as the orders, says so itself, or looks for new ones.
    if (!isLocked(entry)) return commands_.at(entry).func();
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
    // Without a known quest the warning is told with an empty title.
    const common::QuestType* quest = use<EnvironmentData>().questTypeList.find(LOOKS[entry].quest);
    use<MessageBox>().tell("TXT_UI_BTN_WARNING", quest ? quest->title : std::string());
}

}
