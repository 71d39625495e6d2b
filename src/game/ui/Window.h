#pragma once
#include "game/lib/Module.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The base of every window: it makes the layout, puts it on its layer, plays the opening motion and takes
// everything away again. A window's own code fills the layout in `onOpen` and answers its buttons.
//
//     AdsWindow::AdsWindow(Game& game)
//         : Window(game, {.layout = "AdsUI", .frame = "window"}) { ... }
//
// One that waits in the popup queue is a Popup; one that is a state of the main HUD is a HudScreen. Whether
// it dims the screen and takes the touches beside it stands in its layout file.
class Window : public Module {
public:
    struct Style {
        const char* layout = nullptr;
        const char* state = nullptr; // entered before onOpen; without one, onOpen chooses
        // The opening motion, after onOpen. Any other motion is begun in onOpen.
        const char* frame = nullptr; // this component springs open, with a sound
        bool popsButtons = false;

        const engine::NodePtr GameSceneMediator::* layer = &GameSceneMediator::windowLayer;
        int z = 0;
        bool fillsScreen = false; // as large as the visible screen, not as it was designed
        bool keepsLayout = false; // made once and hidden while closed; not for popups
    };

    bool isOpen() const { return opening_ != nullptr; }
    void close();           // without effect while it is closed
    Layout& layout() const; // throws while it is closed, unless a layout has been kept

protected:
    Window(Game& game, const Style& style);

    // Without effect while it is open. A window whose onOpen throws is closed again.
    void open();
    // From now on it is open exactly in these input modes, and `close` returns to the default mode.
    void openInModes(std::vector<InputModeProxy::Mode> modes);

    virtual void onOpen() {}
    virtual void onClose() {}                     // isOpen() is false already; the layout is still there
    virtual std::shared_ptr<Layout> makeLayout(); // for a layout of another class, size or parent
    // Shows anew what may have changed. Called each second and after each answer with changes, even if its
    // request was sent before the window opened. It waits until no finger is on the screen.
    virtual void onRefresh() {}

    // These three end with the present opening, even if the window has opened again since.
    void after(float seconds, std::function<void()> f) const;
    void keepWhileOpen(Token token) { kept_.push_back(std::move(token)); }
    template <class F> auto whileOpen(F f) const { // for answers that may come late
        return [opening = std::weak_ptr(opening_), f = std::move(f)](auto&&... values) {
            if (!opening.expired()) f(std::forward<decltype(values)>(values)...);
        };
    }

private:
    void refresh();
    virtual void released() {} // the last step of closing; for the variants of this class
    void showLayout();
    void playOpeningMotion() const;
    void release();
    bool isInItsMode() const;

    const Style style_;
    std::vector<InputModeProxy::Mode> modes_;
    std::shared_ptr<Layout> layout_;
    Token opening_;
    std::vector<Token> kept_;
    bool isOutdated_ = false;
};

}
