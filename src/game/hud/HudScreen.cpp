/*
 * Binds a window to states of the main HUD. followTab() compares MainUI's state with the last one
 * seen, so onTabEnter() runs only on a real switch, and again after a reopening.
 */
#include "game/hud/HudScreen.h"

#include "game/hud/MainUI.h"

namespace game {

HudScreen::HudScreen(Game& game, std::vector<InputModeProxy::Mode> modes)
    : Window(game, {.layout = "MainUI"}) {
    game.start<MainUI>(); // it must observe the mode first
    openInModes(std::move(modes));
    observe(InputModeProxy::UPDATE, [this] { followTab(); });
}

std::shared_ptr<Layout> HudScreen::makeLayout() { return {Token(), &use<MainUI>()}; } // borrowed, not owned

void HudScreen::followTab() {
    if (!isOpen() || tab_ == layout().currentState()) return;
    tab_ = layout().currentState();
    onTabEnter();
}

}
