/*
 * Puts a layout into the menu layer of the farm scene and works out its visibility anew whenever a
 * condition may have changed. The scene, the effects, setShown and the tokens of hide all meet in
 * the one test of updateVisibility, so none of them can show the bar against another. Changes of
 * the input mode reach the subclass only once there is a farm.
 */
#include "game/hud/TopBar.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"

namespace game {

namespace {

constexpr float FLOAT_FROM = -20, FLOAT_TO = 10, FLOAT_SECONDS = 1.5f;
constexpr float GOAL_BELOW_TOP = 15;

}

TopBar::TopBar(Game& game, std::string_view layout, int z)
    : Module(game)
    , bar_(game, layout) {
    use<GameSceneMediator>().menuLayer->add(bar_.root(), z);
    updateVisibility();
    observe(GameSceneMediator::INIT, [this] { updateVisibility(); });
    observe(EffectStateProxy::UPDATED, [this] { updateVisibility(); });
    observe(InputModeProxy::UPDATE, [this] {
        if (isStarted()) onInputModeUpdate();
    });
}

bool TopBar::isStarted() const { return use<GameSceneMediator>().hasFarm(); }
bool TopBar::isMyFarm() const { return use<CurrentFarmInfoProxy>().isMyFarm(); }

Token TopBar::hide() {
    Token token = hidden_.lock();
    // hidden_ is weak, so callers that overlap share one token, and the bar is updated when the
    // last of them lets go.
    if (!token) hidden_ = token = onRelease(game().whileRunning([this] { updateVisibility(); }));
    updateVisibility();
    return token;
}

void TopBar::setShown(bool on) {
    isShown_ = on;
    updateVisibility();
}

void TopBar::updateVisibility() {
    bar_.root()->setVisible(isStarted() && isShown_ && hidden_.expired() &&
                            !use<EffectStateProxy>().isRunning());
}

void TopBar::showFloat(const Float& look, std::string text) const {
    const engine::NodePtr counter = bar_.getComponent(look.counter);
    if (!counter) return;
    const auto label = counter->add(engine::make<engine::Label>(
        std::move(text), engine::Font{.size = 11, .stroke = 1, .strokeColor = look.stroke}));
    label->setId("gain");
    label->setColor(look.color);
    label->setAnchor(look.anchor);
    // The label starts at the counter's right edge and rises 30 units, from -20 to 10, while it
    // fades.
    label->setPosition({counter->size().width, FLOAT_FROM});
    label->run(
        action::sequence({action::spawn({action::moveTo({counter->size().width, FLOAT_TO}, FLOAT_SECONDS),
                                         action::fadeOut(FLOAT_SECONDS)}),
                          action::removeSelf()}));
}

// Only x comes from the counter. With `left` 100, a counter at x 40 and the visible top at 640,
// the goal is (140, 625).
engine::Point TopBar::goalPoint(const char* counter, float left) const {
    const engine::NodePtr node = bar_.getComponent(counter);
    if (!node) return {};
    return {left + node->position().x, engine::Engine::get().visible().top() - GOAL_BELOW_TOP};
}

}
