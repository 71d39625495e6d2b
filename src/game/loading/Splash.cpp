#include "game/loading/Splash.h"

#include "engine/Engine.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"

namespace game {

Splash::Splash(Game& game)
    : Module(game)
    , screen_(game, "LogoSplashUI") {
    using enum UiEventKind;
    static constexpr Binding<Splash> BINDINGS[] = {
        {"LogoSplashUI", "kelmiroLogo", "flScale9Sprite1", FINISH_TRANSITION, &Splash::onLogoShown},
        {"LogoSplashUI", "kelmiroLogoOut", "flScale9Sprite1", FINISH_TRANSITION, &Splash::onLogoGone},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    engine::Engine::get().root().add(screen_.root());
    screen_.setState("kelmiroLogo");
    // If a patch has spoiled the layout, it lacks this state: the updater, which mends that, runs at once.
    if (screen_.currentState() != "kelmiroLogo") onLogoGone();
}

void Splash::onLogoShown() { screen_.setState("kelmiroLogoOut"); }

void Splash::onLogoGone() { game().app().restartGame("updater"); }

}
