#pragma once
#include "engine/Geometry.h"
#include "game/lib/Game.h"
#include "lanholm/App.h"

#include <string>

namespace game {
class Layout;
}

namespace app {

// Previews a layout as its file defines it, before the game fills it in: "MessageBoxUI/type2", or all its
// states side by side.
class LayoutSheet {
public:
    // Throws std::invalid_argument for an unknown layout or state.
    explicit LayoutSheet(const std::string& name);
    ~LayoutSheet();

private:
    void add(const std::string& layout, const std::string& state, const engine::Rect& shown,
             engine::Point middle, float scale);

    Lanholm::App app_{{.headless = true}};
    game::Game game_{app_};
    std::vector<std::unique_ptr<game::Layout>> layouts_;
};

}
