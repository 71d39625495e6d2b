#include "game/hud/TopBar.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "game/hud/HintModeMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EffectStateProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

constexpr const char* GAIN = "gain";

}

TopBar::TopBar(Game& game, std::string_view layout, Corner corner, int z)
    : Module(game)
    , bar_(game, layout) {
    const engine::Rect screen = engine::Engine::get().visible();
    const engine::Size size = bar_.root()->size();
    bar_.root()->setPosition(
        {corner == Corner::LEFT ? screen.left() : screen.right() - size.width, screen.top() - size.height});
    use<GameSceneMediator>().menuLayer->add(bar_.root(), z);
    hide();
    observe(GameSceneMediator::INIT, [this] { show(); });
    observe(EffectStateProxy::UPDATED, [this] { show(); });
}

void TopBar::show() {
    bar_.root()->setVisible(use<GameSceneMediator>().hasFarm() && hasPlace() &&
                            !use<EffectStateProxy>().isRunning());
}

bool TopBar::isGainShown(const char* counter) const { return bar_.getComponent(counter)->findChild(GAIN); }

void TopBar::showGain(const char* counter, std::string text, engine::Color color, engine::Color stroke) {
    const engine::NodePtr on = bar_.getComponent(counter);
    if (engine::Node* last = on->findChild(GAIN)) last->removeFromParent();
    const auto label = engine::make<engine::Label>(
        std::move(text), engine::Letters{.size = 13, .stroke = 2, .strokeColor = stroke});
    label->setId(GAIN);
    label->setColor(color);
    label->setAnchor({1, 0.5f});
    label->setPosition({on->size().width, -20});
    on->add(label);
    label->run(action::sequence(
        {action::spawn({action::moveBy({0, 30}, 1.5f), action::fadeOut(1.5f)}), action::removeSelf()}));
}

void TopBar::showHint(const UiEvent& tap, const char* text, const std::string& more) {
    use<HintModeMediator>().showHint(*tap.component, use<LocalizeManager>().getString(text) + more);
}

engine::Point TopBar::middleOf(const char* counter) const {
    const engine::NodePtr node = bar_.getComponent(counter);
    return node->toWorld(node->box().center());
}

}
