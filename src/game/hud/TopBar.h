#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

struct UiEvent;

// A bar in an upper corner of the farm screen. It is hidden during cut scenes and in some input modes.
class TopBar : public Module {
public:
    void show(); // unless the mode or a cut scene hides it
    void hide() { bar_.root()->setVisible(false); }

protected:
    enum class Corner { LEFT, RIGHT };
    TopBar(Game& game, std::string_view layout, Corner corner, int z);

    // A label with the amount gained rises into a counter and fades. The next gain replaces it.
    void showGain(const char* counter, std::string text, engine::Color color, engine::Color stroke);
    bool isGainShown(const char* counter) const;

    // Explains the tapped counter in a bubble.
    void showHint(const UiEvent& tap, const char* text, const std::string& more = "");

    engine::Point middleOf(const char* counter) const; // on the screen

    Layout& bar() { return bar_; }

private:
    virtual bool hasPlace() const = 0; // in the present mode

    Layout bar_;
};

}
