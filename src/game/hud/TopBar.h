#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

struct UiEvent;

// A bar in an upper corner of the farm screen. Cut scenes and some modes have the screen to themselves.
class TopBar : public Module {
public:
    void show(); // when there is a place for it
    void hide() { bar_.root()->setVisible(false); }

protected:
    enum class Corner { LEFT, RIGHT };
    TopBar(Game& game, std::string_view layout, Corner corner, int z);

    // What was just gained, in letters that rise into a counter and fade. The next gain takes their place.
    void showGain(const char* counter, std::string text, engine::Color color, engine::Color stroke);
    bool isGainShown(const char* counter) const;

    // What it hangs on, explained in a bubble.
    void showHint(const UiEvent& tap, const char* text, const std::string& more = "");

    engine::Point middleOf(const char* counter) const; // on the screen

    Layout& bar() { return bar_; }

private:
    virtual bool hasPlace() const = 0; // in the present mode

    Layout bar_;
};

}
