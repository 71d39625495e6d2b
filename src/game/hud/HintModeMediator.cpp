#include "game/hud/HintModeMediator.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "game/lib/NativeNotices.h"
#include "game/model/InputModeProxy.h"

namespace game {

namespace {

constexpr const char* BUBBLE = "hint";
constexpr float WIDEST = 92, MARGIN = 6, GAP = 3;
constexpr float SHOWN = 5, FADES = 0.5f; // seconds

}

HintModeMediator::HintModeMediator(Game& game)
    : Module(game) {
    observe(InputModeProxy::UPDATE, [this] { hideAll(); });
    observe(NativeNotices::APPLICATION_ENTER_BACKGROUND, [this] { hideAll(); });
}

void HintModeMediator::showHint(engine::Node& component, std::string text) {
    if (component.findChild(BUBBLE)) return;
    const auto label = engine::make<engine::Label>(std::move(text), engine::Letters{.size = 10},
                                                   engine::Size{WIDEST - 2 * MARGIN, 0});
    label->setColor({90, 61, 43});
    const engine::Size size{label->textSize().width + 2 * MARGIN, label->textSize().height + 2 * MARGIN};

    const auto bubble = engine::make<engine::Sprite>("UI/caption__50p.png");
    bubble->setId(BUBBLE);
    bubble->setOpacityDown(true);
    bubble->setSize(size);
    const engine::Rect screen = engine::Engine::get().visible();
    const float left = component.toLocal(screen.origin).x + GAP + size.width / 2;
    const float right = component.toLocal({screen.right(), 0}).x - GAP - size.width / 2;
    bubble->setPosition({std::clamp(component.size().width / 2, left, right), -GAP - size.height / 2});
    bubble->add(label)->setPosition(bubble->box().center());
    component.add(bubble);
    bubble->run(action::sequence({action::delay(SHOWN), action::fadeOut(FADES), action::removeSelf()}));
    bubbles_.push_back(bubble);
}

void HintModeMediator::hideAll() {
    for (const auto& shown : std::exchange(bubbles_, {})) {
        if (const auto bubble = shown.lock()) bubble->removeFromParent();
    }
}

}
