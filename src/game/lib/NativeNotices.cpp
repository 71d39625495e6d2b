/*
 * Passes notifications that arrive by name on to the observers of typed notices. The constructor
 * registers a single callback for the run, and arrived() sends the first notice in the list whose
 * text equals the name. A name that isn't listed is dropped.
 */
#include "game/lib/NativeNotices.h"

namespace game {

namespace {

using N = NativeNotices;
// A new notice must be entered here too, or it never arrives. The list holds pointers because
// observers are registered under the address of the constant, not its text.
constexpr const Notice<N::Value>* ALL[] = {
    &N::APPLICATION_ENTER_FOREGROUND,
    &N::APPLICATION_ENTER_BACKGROUND,
    &N::WINDOW_BACK_IN_FOCUS,
    &N::APPLICATION_ZOOM_IN,
    &N::APPLICATION_ZOOM_OUT,
    &N::SELECT_FARM_OBJECT,
    &N::SELECT_FARM_TILE,
    &N::DECO_ORGOL_PLAY,
    &N::DECO_PIANO_PLAY_NORMAL,
    &N::DECO_PIANO_PLAY_GOOD,
    &N::DECO_PIANO_PLAY_BAD,
    &N::DECO_GUITAR_PLAY,
    &N::DECO_SPRINGSHIP_PLAY,
    &N::DECO_SPRINGSHIP_OFF,
    &N::DECO_BGM_OFF,
};

}

// The map outlives the run. As it is cleared, a sheep that rides a piano still gets off, and says so.
NativeNotices::NativeNotices(Game& game)
    : Module(game) {
    Lanholm::FarmScriptProxy::shared().setScriptNotificationCallback(
        game.whileRunning([this](const std::string& name, const Value& value) { arrived(name, value); }));
}

engine::NodePtr NativeNotices::nodeOf(const Value& value) {
    const auto* node = std::get_if<std::weak_ptr<engine::Node>>(&value);
    return node ? node->lock() : nullptr;
}

void NativeNotices::arrived(const std::string& name, const Value& value) const {
    for (const auto* notice : ALL) {
        if (name == notice->text) return send(*notice, value);
    }
}

}
