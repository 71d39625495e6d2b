/*
 * Hangs a bubble with the hint's text on the component that was tapped and takes it away after a
 * while, or at once when the input mode changes or the application goes to the background. Each
 * way out passes through hide(), which also releases the hint in HintModeProxy; without that it
 * could not be shown again.
 */
#include "game/hud/HintModeMediator.h"

#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "game/lib/NativeNotices.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

namespace {

constexpr float MARGIN = 5;
constexpr float SHOWN = 5, FADES = 0.5f; // seconds
constexpr engine::Color BROWN{90, 61, 43};

}

HintModeMediator::HintModeMediator(Game& game)
    : Module(game) {
    observe(HintModeProxy::SELECTED,
            [this](const engine::NodePtr& parent, HintModeProxy::Hint hint) { show(*parent, hint); });
    observe(InputModeProxy::UPDATE, [this] { hideAll(); });
    observe(NativeNotices::APPLICATION_ENTER_BACKGROUND, [this] { hideAll(); });
}

void HintModeMediator::show(engine::Node& parent, HintModeProxy::Hint hint) {
    const engine::Size size = HintModeProxy::getHintViewSize(hint);
    const auto bubble = parent.add(engine::make<engine::Sprite>("UI/caption__50p.png"));
    bubble->setId("hint");
    // Lets the label fade together with the bubble.
    bubble->setOpacityDown(true);
    bubble->setSize(size);
    bubble->setPosition(HintModeProxy::getHintViewPos(hint));

    const auto label = bubble->add(
        engine::make<engine::Label>(use<HintModeProxy>().getHintString(hint), engine::Font{.size = 7},
                                    engine::Size{size.width - 2 * MARGIN, size.height - 2 * MARGIN}));
    label->setColor(BROWN);
    label->setPosition(bubble->box().center());

    bubble->run(action::sequence(
        {action::delay(SHOWN), action::fadeOut(FADES), action::callback([this, hint] { hide(hint); })}));
    bubbles_[hint] = bubble;
}

void HintModeMediator::hide(HintModeProxy::Hint hint) {
    use<HintModeProxy>().releaseHintTarget(hint);
    // The pointer is weak, so a bubble that went with its parent is simply skipped.
    if (const auto bubble = bubbles_[hint].lock()) bubble->removeFromParent();
}

void HintModeMediator::hideAll() {
    // hide() looks up a key that is already in the map, so nothing is inserted during the loop.
    for (const auto& [hint, bubble] : bubbles_) hide(hint);
}

}
