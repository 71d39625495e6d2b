#pragma once
#include "game/hud/HintModeProxy.h"
#include "game/ui/layout/Layout.h"

namespace game {

// A bar in an upper corner of the farm screen. It appears with the first farm and is hidden during cut
// scenes. The input mode, a cut scene and `show` or `hide` all set its visibility: the last of them decides.
class TopBar : public Module {
public:
    void show();
    void hide() { bar_.root()->setVisible(false); }
    virtual void onInputModeUpdate() = 0; // picks state and visibility

    Layout& layout() { return bar_; } // later features fill their own components

protected:
    TopBar(Game& game, std::string_view layout, int z);

    bool isStarted() const;
    bool isMyFarm() const;

    // A label with an amount gained rises into a counter and fades.
    struct Float {
        const char* counter;
        engine::Point anchor;
        engine::Color color, stroke;
    };
    void showFloat(const Float& look, std::string text) const;
    // Where flying gains land when the bar's left edge is at that x of the screen; (0, 0) without the
    // counter.
    engine::Point goalPoint(const char* counter, float left) const;

private:
    Layout bar_;
};

}
