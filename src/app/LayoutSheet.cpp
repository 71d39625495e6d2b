/*
 * Shows the states of one layout side by side, each in a miniature screen with its name on it. The
 * name picks a layout and, after a slash, a single state; otherwise every state that has
 * components is shown. A grid sets the common scale, and the engine then runs ahead for three
 * seconds so that opening animations are over when the sheet is looked at.
 */
#include "app/LayoutSheet.h"

#include "app/Grid.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "game/ui/layout/Layout.h"

#include <stdexcept>

namespace app {

namespace {

constexpr float FRAME = 0.05f, ANIMATIONS_END = 3; // seconds
constexpr float RIM = 6, LARGEST_SLOT = 3;
constexpr engine::Color GRASS{151, 214, 96};

// A miniature screen: what would fill the real screen fills this cell.
struct Cell : engine::Layer {
    using Layer::Layer;
    // Keeps what a layout parks off screen from showing in the neighbouring cells.
    bool clips() const override { return true; }
};

std::vector<std::string> statesOf(const game::LayoutClass& layout, const std::string& wanted) {
    std::vector<std::string> states;
    std::string known;
    for (const auto& [state, components] : layout.states) {
        known += " " + state;
        // A state asked for by name is shown even if it is empty.
        if (wanted.empty() ? !components.empty() : state == wanted) states.push_back(state);
    }
    if (states.empty()) throw std::invalid_argument(layout.name + " has these states:" + known);
    return states;
}

}

LayoutSheet::LayoutSheet(const std::string& name) {
    // Without a slash this is the name's length: the layout gets the whole name and the state is
    // "". The second min keeps substr from starting past the end, which throws.
    const size_t slash = std::min(name.find('/'), name.size());
    const auto layout = game::LayoutClass::get(name.substr(0, slash));
    if (!layout) throw std::invalid_argument("Layouts are in assets/layout.");
    const auto states = statesOf(*layout, name.substr(std::min(slash + 1, name.size())));

    engine::Engine& engine = engine::Engine::get();
    const engine::Rect screen = engine.visible();
    engine.root().add(engine::make<engine::ColorLayer>(GRASS, screen.size))->setPosition(screen.origin);
    const bool isSlot = layout->size != engine::Engine::DESIGN;
    // A layout smaller or larger than the design gets a rim: 40 x 30 becomes 52 x 42, starting at
    // (-6, -6).
    const engine::Rect shown =
        isSlot ? engine::Rect{{-RIM, -RIM}, {layout->size.width + 2 * RIM, layout->size.height + 2 * RIM}}
               : screen;
    const Grid grid(states.size(), shown.size, isSlot ? LARGEST_SLOT : 1);
    for (size_t i = 0; i < states.size(); ++i)
        add(layout->name, states[i], shown, grid.middleOf(i), grid.scale());
    for (float time = 0; time < ANIMATIONS_END; time += FRAME) engine.frame(FRAME);
}

void LayoutSheet::add(const std::string& layout, const std::string& state, const engine::Rect& shown,
                      engine::Point middle, float scale) {
    // The sheet owns the layouts for as long as their nodes are on show.
    auto& made = *layouts_.emplace_back(std::make_unique<game::Layout>(game_, layout));
    made.setState(state);
    // Moves the shown area's corner to the cell's origin, for a slot by (6, 6).
    made.root()->setPosition(engine::Point{} - shown.origin);
    engine::Node& root = engine::Engine::get().root();
    const auto cell = root.add(engine::make<Cell>(shown.size));
    cell->add(made.root());
    // Comes to the middle less half the unscaled size, which relies on the cell scaling about its
    // own middle.
    cell->setPosition(middle - shown.center() + shown.origin);
    cell->setScale(scale);
    const auto name = engine::make<engine::Label>(state, engine::Font{.size = 7, .stroke = 1.5f});
    // Hangs on the root, not in the cell, so it is neither scaled nor clipped.
    root.add(name)->setPosition(middle - engine::Point{0, shown.size.height * scale / 2 - 5});
}

LayoutSheet::~LayoutSheet() = default;

}
