#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

#include <map>

namespace game {

struct UiEvent;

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

private:
    void openAnew();
    void toggle() { slide(!isOpen_); }
    void fillSlot(const UiEvent& event);
    void selectSlot(const UiEvent& event);
    void onInputModeUpdate();
    void slide(bool open);
    std::vector<const Command*> shownCommands() const;
    bool isLocked(const Command& command) const;

    std::map<Place, Command> commands_;
    bool isOpen_ = false;
};

}
