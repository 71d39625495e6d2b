#pragma once
#include "game/ui/Window.h"

namespace game {

// A window that is made of states of the main HUD, one for each of its input modes: the shop with its tabs,
// the inventory, the diary. Setting one of the modes opens it, any other mode closes it, and `close` returns
// to the default mode. Its `layout()` is MainUI.
//
//     GuestBookPopupMediator::GuestBookPopupMediator(Game& game)
//         : HudScreen(game, {InputModeProxy::GUESTBOOK_WINDOW, InputModeProxy::STEALCROP_LOG_WINDOW}) { .. }
//
// MainUI has switched its state, and sent the events of that, before onOpen, onTabEnter or onClose is called.
class HudScreen : public Window {
protected:
    HudScreen(Game& game, std::vector<InputModeProxy::Mode> modes);

    // After onOpen, and on each switch to another of its states; not when the same mode is set again.
    virtual void onTabEnter() {}

private:
    using Window::open; // only its modes open it
    using Window::openInModes;
    std::shared_ptr<Layout> makeLayout() final;
    void released() final { tab_.clear(); }
    void followTab();

    std::string tab_;
};

}
