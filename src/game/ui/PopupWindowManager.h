#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

#include <deque>
#include <functional>

namespace game {

// A window that waits for its turn: one popup is open at a time.
//
//     void LevelUpWindowMediator::show(int level) {
//         push([this, level] { fill(level); }, 1);
//     }
//     void LevelUpWindowMediator::hide() { close(); }
class PopupMediator : public Module {
public:
    using Module::Module;

    static constexpr int USUAL = 5; // of lower numbers, the turn comes sooner

protected:
    friend class PopupWindowManager;
    virtual engine::NodePtr getNode() = 0; // what shows on the popup layer while it is open

    // Opens at once when nothing else is open: its node is shown, then onOpen fills it.
    void push(std::function<void()> onOpen, int priority = USUAL);
    // The next popup opens before this returns. Without effect while it isn't open.
    void close();
};

// The queue of popups; the first one is open.
class PopupWindowManager : public Module {
public:
    explicit PopupWindowManager(Game& game);

    void push(PopupMediator& popup, std::function<void()> onOpen, int priority);
    void close(const PopupMediator& popup);

    bool isOpen() const { return !queue_.empty(); }
    bool isOpen(const PopupMediator& popup) const { return isOpen() && queue_.front().popup == &popup; }

private:
    struct PopupQueueEntry {
        PopupMediator* popup;
        std::function<void()> onOpen;
        int priority;
    };
    void sortByPriority();
    void next();
    void finish();
    void hideWhileLoading();

    std::deque<PopupQueueEntry> queue_;
    bool hidden_ = false;
};

}
