#pragma once
#include "engine/Pictures.h"
#include "game/lib/Module.h"
#include "game/ui/ListView.h"

#include <map>
#include <optional>

namespace game {

// The command menu: the column of buttons at the left edge of the farm screen, by which the player gets
// everywhere. It slides in and out, and the bar above it makes room. Icons, locks and order are the menu's
// own; what a button does is set by its feature.
class MainUIMediator : public Module {
public:
    enum Entry {
        OPTION,
        GUEST,
        FRIEND,
        RECORD,
        ACHIEVE,
        MAIL,
        DIARY,
        TRADE,
        BATTLE,
        MAKE,
        DEMAND,
        QUEST,
        EDIT,
        INVEN,
        SHOP,
        NEXT_FRIEND,
        PRESENT,
        HOME // these three only on other farms
    };
    struct Command {
        std::function<void()> func;                  // it plays its own sound
        std::function<int()> displayNum = nullptr;   // on the badge, when above 0
        std::function<bool()> disableTest = nullptr; // a reason besides its lock to be disabled
    };

    static constexpr Notice<> COMMAND_MENU_REFRESH{"COMMAND_MENU_REFRESH"}; // locks or counts have changed
    static constexpr Notice<> COMMAND_MENU_CLOSE{"COMMAND_MENU_CLOSE"};
    // The highlighted entry was drawn: the node and the point in it at which the guide may point.
    static constexpr Notice<engine::NodePtr, engine::Point> HIGHLIGHTED{"MainUIMediator/highlighted"};

    explicit MainUIMediator(Game& game);

    // An entry shows once it has a command.
    void setCommand(Entry entry, Command command) { commands_[entry] = std::move(command); }

    void cmd_list_toggle(bool open);
    void closeMenu() { cmd_list_toggle(false); }
    [[nodiscard]] Token fold(); // closes the menu; it opens again with the end of the token
    void refreshMenu();
    // Makes one entry of the player's own menu blink, and scrolls to it unless a finger is on the screen.
    void CommandMenuHighlight(std::optional<Entry> entry);

    void selectCommandSlot(Entry entry); // as a tap on it

    bool isOpen() const { return isOpen_; }
    engine::NodePtr commandMenu() const; // the panel; null outside the farm screen
    // The list's slot for the entry of that id, such as "shop"; nothing when the menu doesn't show it.
    std::optional<int> slotOf(std::string_view id) const;

private:
    void cmd_list_init();
    void flip() { cmd_list_toggle(!isOpen_); }
    void updateCommandMenuVisible();
    std::vector<Entry> shownEntries() const;
    bool isLocked(Entry entry) const;
    bool isDisabled(Entry entry) const; // locked, or empty for now
    void makeCommandSlot(Cell& slot, Entry entry) const;

    std::map<Entry, Command> commands_;
    ListView<Entry> list_;
    // Large pictures, kept ready: each takes so long to rasterise that its screen would open late.
    std::vector<engine::PicturePtr> backgrounds_;
    bool isOpen_ = false;
    Token hiddenByMode_;
    std::optional<Entry> highlight_;
    std::optional<bool> isHomeMenu_; // whether the menu is that of the player's own farm
};

}
