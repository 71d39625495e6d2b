#include "game/loading/LoadingScreenMediator.h"

#include "engine/Action.h"
#include "engine/Particles.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/chance.h"
#include "game/loading/HintContentProxy.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/MainEntry.h"
#include "game/model/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/effects/ParticleManager.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"

namespace game {

namespace {

constexpr int STATUS_TEXTS = 4;

}

LoadingScreenMediator::LoadingScreenMediator(Game& game)
    : Module(game) {
    observe(LoadOwnerDataCmd::BEGIN, [this] { open(); });
    observe(LoadOwnerDataCmd::COMPLETE, [this] { close(); });
    observe(LoadFriendDataCmd::BEGIN, [this] { open(); });
    observe(LoadFriendDataCmd::COMPLETE, [this] { close(); });
    observe(LoadFriendDataCmd::FAIL, [this](const Answer& answer) {
        const char* text = answer.error() == "no friend" ? "ERROR_CANNOT_VISIT_FRIENDS_FARM_NO_FRIEND"
                                                         : "ERROR_CANNOT_VISIT_FRIENDS_FARM";
        use<MessageBox>().show(
            {.text = use<LocalizeManager>().getString(text), .onAnswer = [this](auto) { close(); }});
    });
}

void LoadingScreenMediator::open() {
    if (screen_ && !std::exchange(closing_, false)) return;
    screen_ = std::make_unique<Layout>(game(), "LoadingScreenUI");
    use<GameSceneMediator>().friendFarmLoadingScenenLayer->add(screen_->root());
    fill();
}

void LoadingScreenMediator::fill() {
    if (use<InputModeProxy>().isLoadingFarm()) {
        screen_->setState("visitFriend");
        return screen_->setText("hintLabel", use<HintContentProxy>().getRandomHint());
    }
    if (use<MainEntry>().isFirstStart()) return screen_->setState("beforeOpenning");

    screen_->setState("gameStarting");
    screen_->setText("versionLabel", "ver." + game().app().installation().getCurrentVersion());
    screen_->setText("LoadingState_label",
                     use<LocalizeManager>().getString("TXT_LOADING_USER_" +
                                                      std::to_string(chance::between(1, STATUS_TEXTS))));
    if (const auto petals = ParticleManager::createParticleFromTableFile("effect/pinkDust")) {
        const auto background = screen_->getComponent("Loading_BG");
        background->setOpacityDown(true); // the petals fade with it
        background->add(petals)->setPosition(background->box().center());
    }
}

// The title fades out at once; the other states linger a moment.
void LoadingScreenMediator::close() {
    if (!screen_ || std::exchange(closing_, true)) return;
    const bool atOnce = screen_->currentState() == "gameStarting";
    const float rest = atOnce ? 0 : 1.1f, fade = atOnce ? 0.5f : 1.5f;
    screen_->root()->run(action::sequence({
        action::delay(rest),
        action::callback([this, fade] { fadeOut(fade); }),
        action::delay(fade),
        action::callback([this] {
            closing_ = false;
            screen_.reset();
        }),
    }));
}

void LoadingScreenMediator::fadeOut(float seconds) {
    for (const auto& [id, component] : screen_->components())
        if (component->opacity() > 0) component->run(action::fadeOut(seconds));
}

}
