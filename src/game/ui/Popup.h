#pragma once
#include "game/ui/PopupWindowManager.h"
#include "game/ui/Window.h"

#include <optional>
#include <variant>

namespace game {

// What all popups share, whatever their parameter. Derive from Popup.
class QueuedWindow : public Window {
public:
    static constexpr int DEFAULT_PRIORITY = 5; // lower numbers open sooner

    bool isExistInQueue() const; // open or waiting

protected:
    QueuedWindow(Game& game, Style style);
    using Turn = PopupWindowManager::Turn;
    void push(std::function<void()> setParam, int priority, Turn turn);

private:
    using Window::open; // only the queue opens it
    using Window::openInModes;
    virtual void clearParam() = 0;
    void released() final;
};

// A window that waits in the popup queue until no other popup is open. Each `show` or `announce` is one
// opening with its own parameter. Closing opens the next popup, which may be this one again, before `close`
// returns: copy what is needed of `param()` first. LevelUpWindowMediator is an example.
template <class Param = std::monostate> class Popup : public QueuedWindow {
public:
    // For what the player has asked for.
    void show(Param param = {}) { show(std::move(param), priority_); }
    void show(Param param, int priority) { push(std::move(param), priority, Turn::NEXT); }
    // For what they have asked for in another popup, which stays open below.
    void showOnTop(Param param = {}) { push(std::move(param), priority_, Turn::ON_TOP); }
    // For what they haven't asked for: a letter, a reward, a new level. It waits until they are back on their
    // own farm and have nothing in hand.
    void announce(Param param = {}) { announce(std::move(param), priority_); }
    void announce(Param param, int priority) { push(std::move(param), priority, Turn::BY_ITSELF); }

protected:
    Popup(Game& game, const Style& style, int priority = DEFAULT_PRIORITY)
        : QueuedWindow(game, style)
        , priority_(priority) {}

    // The parameter of the present opening, from before the layout is made until after onClose. Throws at any
    // other time.
    Param& param() { return param_.value(); }
    const Param& param() const { return param_.value(); }

private:
    void push(Param param, int priority, Turn turn) {
        QueuedWindow::push([this, param = std::move(param)] { param_.emplace(param); }, priority, turn);
    }
    void clearParam() final { param_.reset(); }

    const int priority_;
    std::optional<Param> param_;
};

}
