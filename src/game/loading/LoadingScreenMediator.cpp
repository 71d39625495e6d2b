/*
 * Covers the game from the start of a farm load until shortly after its end. The loaders' notices
 * drive open() and close(), and both may be called repeatedly. closing_ is set only while a screen
 * exists that is on its way out: close() then does nothing, and open() replaces that screen by a
 * new one. What the screen shows is chosen once, in fill(), so the input mode and the player's
 * data must be set before open().
 */
#include "game/loading/LoadingScreenMediator.h"

#include "common/Refusals.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Particles.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/chance.h"
#include "game/loading/HintContentProxy.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/MainEntry.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/effects/ParticleManager.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"

namespace game {

namespace {

// The status texts are numbered from 1 to this, so the key ends in _1 to _4.
constexpr int STATUS_TEXTS = 4;
constexpr int FIRST_QUEST = 1000;
constexpr float REST = 1.1f, FADE = 1.5f; // seconds, after the farm has come

void addPetals(engine::Node& background) {
    const auto petals = ParticleManager::createParticleFromTableFile("effect/pinkDust");
    // Without the effect the title simply shows no petals.
    if (!petals) return;
    petals->settings.endSpinVariance = 300;
    petals->setPicture("effect/sakura.png");
    background.setOpacityDown(true); // the petals fade with it
    background.add(petals)->setPosition(background.box().center());
}

}

LoadingScreenMediator::LoadingScreenMediator(Game& game)
    : Module(game) {
    // The label is set after open(), when a screen surely exists. If one was already up, only its
    // text changes.
    observe(LoadEnvironmentDataCmd::COMPLETE, [this] {
        open();
        const std::string key = "TXT_LOADING_USER_" + std::to_string(chance::between(1, STATUS_TEXTS));
        screen_->setText("LoadingState_label", use<LocalizeManager>().getString(key));
    });
    observe(LoadOwnerDataCmd::BEGIN, [this] { open(); });
    observe(LoadOwnerDataCmd::COMPLETE, [this] { close(); });
    observe(LoadFriendDataCmd::BEGIN, [this] { open(); });
    observe(LoadFriendDataCmd::COMPLETE, [this] { close(); });
    observe(NpcFarmVisitCmd::BEGIN, [this] { open(); });
    observe(NpcFarmVisitCmd::COMPLETE, [this] { close(); });
    // The screen stays behind the message and closes through the box's handler. If the home load
    // has already begun to close it, that second close() is ignored.
    observe(LoadFriendDataCmd::FAIL, [this](const Answer& answer) {
        const char* text = answer.error() == common::NO_FRIEND ? "ERROR_CANNOT_VISIT_FRIENDS_FARM_NO_FRIEND"
                                                               : "ERROR_CANNOT_VISIT_FRIENDS_FARM";
        use<MessageBox>().showError(use<LocalizeManager>().getString(text), [this] { close(); });
    });
}

void LoadingScreenMediator::open() {
    // Three cases: without a screen a new one is made; an open one stays; a closing one is
    // replaced, and clearing the flag lets the new screen be closed in its turn.
    if (screen_ && !std::exchange(closing_, false)) return;
    screen_ = std::make_unique<Layout>(game(), "LoadingScreenUI");
    noPopups_ = use<PopupWindowManager>().hold();
    use<GameSceneMediator>().friendFarmLoadingScenenLayer->add(screen_->root());
    fill();
}

void LoadingScreenMediator::fill() {
    // A user id of 0 means that no player is known yet.
    const bool isKnown = use<OwnerInfoProxy>()->userId != 0;
    // The input mode goes first: visits and the way home show this picture whatever the player's
    // progress, and the title variants are left for the other loads.
    if (use<InputModeProxy>().isLoadingFarm()) {
        screen_->setState("visitFriend");
        screen_->setText("hintLabel", use<HintContentProxy>().getRandomHint());
        screen_->setVisible("friendTidLabel",
                            use<InputModeProxy>().is({InputModeProxy::RETURN_HOME_LOADING}));
    } else if (use<generateGuestIDCmd>().launched() && !isKnown) {
        screen_->setState("beforeOpenning");
    } else if (isKnown && !use<OwnerQuestInfoProxy>().isCompleteQuest(FIRST_QUEST)) {
        // A known player who hasn't completed the first quest is still at the beginning of the
        // story, so the usual title waits.
        screen_->setState("afterOpenning");
    } else {
        screen_->setState("gameStarting");
        screen_->setText("versionLabel", "ver." + game().app().installation().getCurrentVersion());
        addPetals(screen_->at("Loading_BG"));
    }
}

void LoadingScreenMediator::close() {
    // A repeated call doesn't start the wait again.
    if (!screen_ || std::exchange(closing_, true)) return;
    // At time 20 this gives 22.6, so secondsLeft() is 1.6 at time 21.
    goneAt_ = engine::Engine::get().time() + REST + FADE;
    screen_->root()->run(action::sequence({
        action::delay(REST),
        action::callback([this] { fadeOut(); }),
        action::delay(FADE),
        action::callback([this] {
            closing_ = false;
            screen_.reset();
            // Popups are held back until the screen is gone, which is 2.6 seconds longer than the
            // load itself.
            noPopups_.reset();
        }),
    }));
}

float LoadingScreenMediator::secondsLeft() const {
    // The end time can pass before the last callback has run, so the difference is kept from going
    // below 0.
    return closing_ ? static_cast<float>(std::max(goneAt_ - engine::Engine::get().time(), 0.0)) : 0;
}

void LoadingScreenMediator::fadeOut() {
    // The components fade one by one, while the root's sequence waits for the same FADE seconds
    // before it removes them. Those that are already invisible are left out.
    for (const auto& [id, component] : screen_->components())
        if (component->opacity() > 0) component->run(action::fadeOut(FADE));
}

}
