#pragma once
#include "game/lib/Module.h"

#include <deque>
#include <functional>

namespace game {

class Window;

// The popup queue: its first entry is open, the others wait by priority. Features derive from Popup, which
// pushes itself here and reports its closing exactly once.
class PopupWindowManager : public Module {
public:
    explicit PopupWindowManager(Game& game);

    bool isOpen() const { return !queue_.empty(); } // any popup
    bool isExistInQueue(const Module& mediator) const;
    void closeOpenPopup();

private:
    friend class QueuedWindow;
    struct PopupQueueEntry {
        Window* mediator;
        std::function<void()> open;
        int priority;
    };
    void push(Window& mediator, std::function<void()> open, int priority);
    void onClosed();
    void sortByPriority();
    void next();
    void hideWhileLoading();

    std::deque<PopupQueueEntry> queue_;
    bool isLoadingDelayed_ = false;
};

}
