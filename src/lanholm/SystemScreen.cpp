/*
 * Builds plain screens out of coloured layers, labels and buttons above the other children of the
 * root. `show` comes first: it adds the screen with its background and returns it, and the caller
 * then adds texts and buttons to it.
 */
#include "lanholm/SystemScreen.h"

#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace Lanholm {

using engine::Engine;
using engine::make;

namespace {

constexpr int ABOVE_ALL = std::numeric_limits<int>::max();
constexpr engine::Color BACKGROUND{38, 44, 56};
constexpr engine::Size BUTTON{130, 36};

}

std::shared_ptr<SystemScreen> SystemScreen::show(std::string id) {
    const auto screen = Engine::get().root().add(make<SystemScreen>(), ABOVE_ALL);
    screen->setId(std::move(id));
    // The visible area needn't start at zero, so the background takes its origin as well as its
    // size.
    const engine::Rect visible = Engine::get().visible();
    screen->add(make<engine::ColorLayer>(BACKGROUND, visible.size))->setPosition(visible.origin);
    return screen;
}

std::shared_ptr<engine::Label> SystemScreen::addText(std::string text, float size, float y) {
    const auto label = add(make<engine::Label>(std::move(text), engine::Font{size}, engine::Size{440, 0}));
    label->setPosition({Engine::DESIGN.width / 2, y});
    return label;
}

void SystemScreen::addButton(std::string id, std::string caption, engine::Point centre, engine::Color color,
                             std::function<void()> onTap) {
    // The colour is placed by its corner but the button by its centre: for a centre of (240, 100)
    // the colour starts at (175, 82).
    add(make<engine::ColorLayer>(color, BUTTON))
        ->setPosition({centre.x - BUTTON.width / 2, centre.y - BUTTON.height / 2});
    const auto button = add(make<UIFlowButton>(BUTTON, nullptr, std::move(onTap)));
    button->setId(std::move(id));
    button->setPosition(centre);
    button->setLabel(make<engine::Label>(std::move(caption), engine::Font{13}));
}

}
