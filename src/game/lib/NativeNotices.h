#pragma once
#include "game/lib/Module.h"
#include "lanholm/FarmScriptProxy.h"

namespace game {

// Converts the native layer's string-named notifications into typed notices.
class NativeNotices : public Module {
public:
    using Native = Lanholm::FarmScriptProxy;
    using Value = Native::Value;
    explicit NativeNotices(Game& game);

    // With an optional string that says how the player came back.
    static constexpr Notice<Value> APPLICATION_ENTER_FOREGROUND{Native::APPLICATION_ENTER_FOREGROUND};
    static constexpr Notice<Value> APPLICATION_ENTER_BACKGROUND{Native::APPLICATION_ENTER_BACKGROUND};
    // The player is back after a while in another window. Unlike in the background, the game went on
    // meanwhile, so only the news of other players is due.
    static constexpr Notice<Value> WINDOW_BACK_IN_FOCUS{Native::WINDOW_BACK_IN_FOCUS};
    static constexpr Notice<Value> APPLICATION_ZOOM_IN{Native::APPLICATION_ZOOM_IN};
    static constexpr Notice<Value> APPLICATION_ZOOM_OUT{Native::APPLICATION_ZOOM_OUT};
    // A tap on the map, with the kind and the key of what was hit: "1_17".
    static constexpr Notice<Value> SELECT_FARM_OBJECT{Native::SELECT_FARM_OBJECT};
    static constexpr Notice<Value> SELECT_FARM_TILE{Native::SELECT_FARM_TILE}; // the tile: "4_7"

    // A sheep gets on or off a decoration that makes music or noise, with the decoration's animation.
    static constexpr Notice<Value> DECO_ORGOL_PLAY{"ride orgol"};
    static constexpr Notice<Value> DECO_PIANO_PLAY_NORMAL{"userpiano normal"};
    static constexpr Notice<Value> DECO_PIANO_PLAY_GOOD{"userpiano good"};
    static constexpr Notice<Value> DECO_PIANO_PLAY_BAD{"userpiano bad"};
    static constexpr Notice<Value> DECO_GUITAR_PLAY{"userguitar play"};
    static constexpr Notice<Value> DECO_BGM_OFF{"deco bgm off"};
    static constexpr Notice<Value> DECO_SPRINGSHIP_PLAY{"se_play_springship"};
    static constexpr Notice<Value> DECO_SPRINGSHIP_OFF{"off_se_play_springship"};

    static engine::NodePtr nodeOf(const Value& value); // null if it holds none, or the node is gone

private:
    void arrived(const std::string& name, const Value& value) const;
};

}
