#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"
#include "game/ui/ListView.h"

#include <map>
#include <optional>

namespace game {

// The column of large buttons at the left edge of the farm screen, by which the player gets everywhere. It
// slides in and out, and the bar above it makes room.
class CommandMenuMediator : public Module {
public:
    // The buttons from the bottom up.
    enum class Place {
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
        INVENTORY,
        SHOP,
        HOME // only on other players' farms
    };
    struct Command {
        const char* picture;
        std::function<void()> run;
        std::function<int()> count = nullptr; // on its badge, when there is something to count
        // Of a button that opens later: its lock, the quest that opens it, and how it looks until then.
        const char* lock = nullptr;
        common::Id quest = {};
        const char* lockedPicture = nullptr;
    };

    explicit CommandMenuMediator(Game& game);

    // Each screen brings its own button.
    void add(Place place, Command command);

    void closeMenu() { slide(false); }
    void refreshMenu(); // locks or counts have changed
    bool isOpen() const { return isOpen_; }
    // The list's slot for the button of that id, such as "shop"; nothing when the menu doesn't show it.
    std::optional<int> slotOf(std::string_view id) const;

private:
    void openAnew();
    void toggle() { slide(!isOpen_); }
    void fillSlot(Cell& slot, const Command& command) const;
    void selectSlot(Command command);
    void onInputModeUpdate();
    void slide(bool open);
    std::vector<Place> shownPlaces() const;
    bool isLocked(const Command& command) const;

    std::map<Place, Command> commands_;
    ListView<Place> list_;
    bool isOpen_ = false;
};

}
