/*
 * Keeps the commands that other modules add, one for each place, and shows them as a sliding
 * column in the main HUD. refreshMenu() rebuilds the rows and fits the panel and its handle to
 * them; slide() moves the panel and has the bar at the top left follow. A tap ends in
 * selectSlot(), which runs the command or, while its lock holds, says what opens it. Commands may
 * come before the panel exists: they are stored, and shown when the list's state is entered.
 */
#include "game/hud/CommandMenuMediator.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/MainUI.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"
#include "game/model/LockConditions.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

using Mediator = CommandMenuMediator;
constexpr const char* PANEL = "cmd_pallet";
constexpr const char* LIST = "cmdlist";
constexpr const char* HANDLE = "btn_UI_On";
// The panel is longer than its buttons by BEYOND_EDGES at either end, and slide() sets it that
// much above the screen's height.
constexpr float BEYOND_EDGES = 10, SECONDS = 0.4f;
constexpr float HANDLE_BELOW_TOP = 64; // clear of the player's level
constexpr engine::Color WHITE{255, 255, 255}, GREY{170, 170, 170};

// In the order of Place.
constexpr std::string_view IDS[] = {"option", "guest", "friend", "record", "achieve", "mail",
                                    "diary",  "trade", "battle", "make",   "demand",  "quest",
                                    "edit",   "inven", "shop",   "home"};
// Fails to compile when a place is added without its id. It relies on HOME being last, and checks
// the count, not the order.
static_assert(std::size(IDS) == static_cast<size_t>(Mediator::Place::HOME) + 1);

}

CommandMenuMediator::CommandMenuMediator(Game& game)
    : Module(game)
    , list_(game, {.cell = "CommandSlotUI",
                   .state = "slot",
                   .fill = [this](Cell& slot, Place place) { fillSlot(slot, commands_.at(place)); },
                   .tap = [this](Cell&, Place place) { selectSlot(commands_.at(place)); }}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"MainUI", "default", LIST, STATE_ENTER, &Mediator::openAnew},
        {"MainUI", "default", HANDLE, TOUCH_END, &Mediator::toggle},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool isNewFarm) {
        if (isNewFarm) openAnew(); // with the buttons for it
    });
}

// A second command for the same place replaces the first.
void CommandMenuMediator::add(Place place, Command command) {
    commands_[place] = std::move(command);
    refreshMenu();
}

// From the top down; at home all but the way there.
std::vector<Mediator::Place> CommandMenuMediator::shownPlaces() const {
    // The map runs from the bottom button up, so inserting at the front turns it round: OPTION,
    // MAIL, SHOP become SHOP, MAIL, OPTION. Away from home the condition holds for HOME alone.
    const bool isHome = use<CurrentFarmInfoProxy>().isMyFarm();
    std::vector<Place> shown;
    for (const auto& [place, command] : commands_)
        if (isHome != (place == Place::HOME)) shown.insert(shown.begin(), place);
    return shown;
}

// Slots are counted from the bottom, against the order of the rows: with SHOP, MAIL, OPTION,
// "option" is 0 and "shop" is 2.
std::optional<int> CommandMenuMediator::slotOf(std::string_view id) const {
    const std::vector<Place>& rows = list_.rows();
    const auto found = std::find_if(rows.rbegin(), rows.rend(),
                                    [&](Place place) { return IDS[static_cast<int>(place)] == id; });
    if (found == rows.rend()) return {};
    return static_cast<int>(found - rows.rbegin());
}

// A mode that shows the menu doesn't open it again; it only stays as it was.
void CommandMenuMediator::onInputModeUpdate() {
    if (!use<InputModeProxy>().shows(InputModeProxy::COMMAND_MENU)) closeMenu();
}

// The panel is as high as its buttons, at most as the screen.
void CommandMenuMediator::refreshMenu() {
    const auto panel = use<MainUI>().getComponent(PANEL);
    if (!panel) return;
    // The rows must be in the list before its count is read below.
    list_.show(use<MainUI>(), LIST, shownPlaces());
    const auto list = list_.widget();
    const int count = list->getMaxSlotNum();
    // Eight cells of 60 would need 480; on a screen 400 high the list gets 400 and the panel 420.
    const float height = std::min(engine::Engine::get().visible().size.height,
                                  list->getCellSize().height * static_cast<float>(count));
    panel->setVisible(count > 0);
    panel->setSize({panel->size().width, height + 2 * BEYOND_EDGES});
    const auto handle = use<MainUI>().getComponent(HANDLE);
    handle->setPosition({handle->position().x, panel->size().height - HANDLE_BELOW_TOP});
    list->setSize({list->size().width, height});
}

// Refreshing comes first, because slide() opens only a panel that refreshMenu() has made visible.
void CommandMenuMediator::openAnew() {
    refreshMenu();
    slide(true);
}

void CommandMenuMediator::slide(bool open) {
    const auto panel = use<MainUI>().getComponent(PANEL);
    if (!panel) return;
    // A menu without buttons stays closed. The flag changes as the slide begins, so a tap on the
    // handle halfway turns it round.
    isOpen_ = open && panel->visible();
    const float top = engine::Engine::get().visible().size.height + BEYOND_EDGES;
    // Otherwise an unfinished slide would go on pulling the other way.
    panel->stopAllActions();
    panel->run(action::moveTo({isOpen_ ? 0 : -panel->size().width, top}, SECONDS));
    if (isOpen_)
        use<LeftTopUIMediator>().moveRight();
    else
        use<LeftTopUIMediator>().moveLeft();
}

// --- The buttons

bool CommandMenuMediator::isLocked(const Command& command) const {
    // A command without a lock is open, and so is one whose lock isn't in the environment data.
    if (!command.lock) return false;
    const common::UiLockInfo* lock = use<EnvironmentData>().uiLockInfoList.find(command.lock);
    return lock && use<LockConditions>().isLock(lock->lockBy);
}

void CommandMenuMediator::fillSlot(Cell& slot, const Command& command) const {
    const bool locked = isLocked(command);
    slot.setImage("Icon", locked ? command.lockedPicture : command.picture);
    slot.getComponent("back")->setColor(locked ? GREY : WHITE);
    // A locked button isn't asked for its count. 120 shows as 99, and 0 hides the badge.
    const int count = command.count && !locked ? std::min(command.count(), 99) : 0;
    slot.setVisible("num", count > 0);
    slot.setText("numtext", std::to_string(count));
}

// The command is a copy, so its function outlives a call of add() that replaces the entry while it
// runs.
void CommandMenuMediator::selectSlot(Command command) {
    if (!isLocked(command)) return command.run();
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
    const common::QuestType* quest = use<EnvironmentData>().questTypeList.find(command.quest);
    use<MessageBox>().showMessage(
        use<LocalizeManager>().getString("TXT_UI_BTN_WARNING", quest ? quest->title : std::string()));
}

}
