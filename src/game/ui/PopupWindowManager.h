#pragma once
#include "common/Hold.h"
#include "game/lib/Module.h"

#include <deque>
#include <functional>
#include <vector>

namespace game {

class Window;

// The popup queue: one popup is open, the others wait by priority. Those that the player has asked for come
// first. Those that are announced (a letter, a reward) wait until the player's own farm is on screen and
// their hands are free. Features derive from Popup, which pushes itself here and reports its closing exactly
// once.
class PopupWindowManager : public Module {
public:
    explicit PopupWindowManager(Game& game);

    bool isOpen() const { return !open_.empty(); } // any popup
    // What is open came by itself, such as a letter or a story, or follows from that.
    bool isOpenByItself() const { return isOpen() && cameByItself_; }
    // Nothing covers the farm on screen, and the player's hands are free.
    bool isFarmBare() const;
    bool isWaiting() const { return !waiting_.empty(); }
    bool isExistInQueue(const Module& mediator) const;
    void closeAll(); // and drops those that the player has asked for and not seen yet

    // No announced popup opens as long as the token lives. Each open window holds such a token.
    [[nodiscard]] Token hold() { return held_.take(); }
    // The announced popup whose turn it is waits until the token is gone, and none overtakes it.
    [[nodiscard]] Token delay() { return delayed_.take(); }

private:
    friend class QueuedWindow;
    enum class Turn {
        NEXT,   // asked for, or the sequel to the open one
        ON_TOP, // asked for in the open one, which stays
        BY_ITSELF
    };
    struct PopupQueueEntry {
        Window* mediator;
        std::function<void()> open;
        int priority;
        Turn turn;
    };
    void push(PopupQueueEntry entry);
    void onClosed(const Window& mediator);
    void sortByPriority();
    void next();
    void openWaiting(std::deque<PopupQueueEntry>::iterator entry);
    void open(const PopupQueueEntry& entry);
    void openByItself();
    void hideWhileLoading();

    std::vector<Window*> open_; // the last is on top
    std::deque<PopupQueueEntry> waiting_;
    common::Hold held_, delayed_;
    Token looksEachFrame_;
    bool isLeaving_ = false, isLoadingDelayed_ = false, cameByItself_ = false;
};

}
