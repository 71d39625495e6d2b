#include "game/features/options/LowSpecOptionWindowMediator.h"

#include "game/model/InputModeProxy.h"
#include "game/model/LowSpecOptionProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/Layout.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

LowSpecOptionWindowMediator::LowSpecOptionWindowMediator(Game& game)
    : Module(game) {
    using enum UiEventKind;
    using Mediator = LowSpecOptionWindowMediator;
    using Options = LowSpecOptions;
    constexpr const char* LAYOUT = "LowSpecOptionUI";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, "default", "outerTileVisibleOffBtn", TOUCH_END,
         &Mediator::toggle<&Options::outerTileVisibleOff>},
        {LAYOUT, "default", "sheepAIOffBtn", TOUCH_END, &Mediator::toggle<&Options::sheepAIOff>},
        {LAYOUT, "default", "sheepEffectOffBtn", TOUCH_END, &Mediator::toggle<&Options::sheepEffectOff>},
        {LAYOUT, "default", "sheepSrickerEffectOffBtn", TOUCH_END,
         &Mediator::toggle<&Options::sheepStickerEffectOff>},
        {LAYOUT, "default", "sheepWishBalloonOffBtn", TOUCH_END,
         &Mediator::toggle<&Options::sheepWishBalloonOff>},
        {LAYOUT, "default", "exitBtn", TOUCH_END, &Mediator::togglePopUpWindow},
        {"OptionWindowUI", "default", "btn_lowSpecMode", TOUCH_END, &Mediator::togglePopUpWindow},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(LowSpecOptionProxy::UPDATE, [this] {
        refresh();
        applyToFarm();
    });
    observe(InputModeProxy::UPDATE, [this] { window_.reset(); });
    applyToFarm();
}

LowSpecOptionWindowMediator::~LowSpecOptionWindowMediator() = default;

void LowSpecOptionWindowMediator::togglePopUpWindow() {
    if (window_) return window_.reset();
    window_ = std::make_unique<Layout>(game(), "LowSpecOptionUI");
    use<GameSceneMediator>().windowLayer->add(window_->root());
    window_->setState("default");
    CustomAction::runWindowOpenAction(game(), *window_->getComponent("window"));
    refresh();
}

template <auto OPTION> void LowSpecOptionWindowMediator::toggle() {
    use<LowSpecOptionProxy>().toggleOption(OPTION);
}

void LowSpecOptionWindowMediator::refresh() const {
    if (!window_) return;
    const auto& options = use<LowSpecOptionProxy>();
    window_->setVisible("outerTileVisibleChecker", options->outerTileVisibleOff);
    window_->setVisible("sheepAIOffChecker", options->sheepAIOff);
    window_->setVisible("sheepEffectOffChecker", options->sheepEffectOff);
    window_->setVisible("sheepSrickerOffChecker", options->sheepStickerEffectOff);
    window_->setVisible("sheepWishBalloonChecker", options->sheepWishBalloonOff);
}

void LowSpecOptionWindowMediator::applyToFarm() const {
    const auto& options = use<LowSpecOptionProxy>();
    farm().setOuterTileVisible(!options->outerTileVisibleOff);
    farm().setAllPetNormalAIUpdateEnable(!options->sheepAIOff);
    farm().setWishBalloonVisible(!options->sheepWishBalloonOff);
}

}
