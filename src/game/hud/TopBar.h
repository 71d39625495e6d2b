#pragma once
#include "game/hud/HintModeProxy.h"
#include "game/ui/layout/Layout.h"

namespace game {

// A bar in an upper corner of the farm screen. It shows from the first farm on, in the input modes that have
// it, while no cut scene plays and nobody hides it.
class TopBar : public Module {
public:
    [[nodiscard]] Token hide(); // as long as the token lives
    virtual void onInputModeUpdate() = 0;

    Layout& layout() { return bar_; } // public for tests

protected:
    TopBar(Game& game, std::string_view layout, int z);

    // Whether the bar shows in the present input mode.
    void setShown(bool on);
    bool isStarted() const;
    bool isMyFarm() const;

    // A label with an amount gained rises into a counter and fades.
    struct Float {
        const char* counter;
        engine::Point anchor;
        engine::Color color, stroke;
    };
    void showFloat(const Float& look, std::string text) const;
    // Where on the screen flying gains land, if the bar's left edge is at x = `left`. (0, 0) while the bar
    // doesn't have this counter.
    engine::Point goalPoint(const char* counter, float left) const;

private:
    void updateVisibility();

    Layout bar_;
    bool isShown_ = true;
    std::weak_ptr<void> hidden_;
};

}
