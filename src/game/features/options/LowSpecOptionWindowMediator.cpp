/*
 * Shows the switches for slow phones and passes them to the farm. A tap only changes
 * LowSpecOptionProxy; its UPDATE then leads back here, where the check marks are redrawn and the
 * farm is set. Opening the window sends the same UPDATE, so both ways share one path.
 */
#include "game/features/options/LowSpecOptionWindowMediator.h"

#include "game/model/screen/LowSpecOptionProxy.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

LowSpecOptionWindowMediator::LowSpecOptionWindowMediator(Game& game)
    : Window(game,
             {.layout = "LowSpecOptionUI", .state = "default", .frame = "window", .popsButtons = true}) {
    using enum UiEventKind;
    using Mediator = LowSpecOptionWindowMediator;
    using Switches = LowSpecOptions;
    constexpr const char* LAYOUT = "LowSpecOptionUI";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, "default", "outerTileVisibleOffBtn", TOUCH_END,
         &Mediator::toggle<&Switches::outerTileVisibleOff>},
        {LAYOUT, "default", "sheepAIOffBtn", TOUCH_END, &Mediator::toggle<&Switches::sheepAIOff>},
        {LAYOUT, "default", "sheepEffectOffBtn", TOUCH_END, &Mediator::toggle<&Switches::sheepEffectOff>},
        {LAYOUT, "default", "sheepSrickerEffectOffBtn", TOUCH_END,
         &Mediator::toggle<&Switches::sheepStickerEffectOff>},
        {LAYOUT, "default", "sheepWishBalloonOffBtn", TOUCH_END,
         &Mediator::toggle<&Switches::sheepWishBalloonOff>},
        {LAYOUT, "default", "exitBtn", TOUCH_END, &Mediator::close},
        {LAYOUT, "default", "exitBtnImg", TOUCH_END, &Mediator::close},
        {"OptionWindowUI", "default", "btn_lowSpecMode", TOUCH_END, &Mediator::togglePopUpWindow},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // The check marks need the open window, but the farm is set even when it is closed.
    observe(LowSpecOptionProxy::UPDATE, [this] {
        if (isOpen()) onRefresh();
        applyToFarm();
    });
    // A change of input mode closes the window, so it does not stay over another mode's screen.
    observe(InputModeProxy::UPDATE, [this] { close(); });
    // Applies the switches once at the start, so that they hold without the window ever being
    // opened.
    applyToFarm();
}

// Applies the switches anew, so that the farm shows what they say: also the effects that the zoom has hidden.
void LowSpecOptionWindowMediator::onOpen() { send(LowSpecOptionProxy::UPDATE); }

// OPTION is a pointer to a member, which gives each button in the table its own handler without
// arguments.
template <auto OPTION> void LowSpecOptionWindowMediator::toggle() {
    use<LowSpecOptionProxy>().toggleOption(OPTION);
}

void LowSpecOptionWindowMediator::onRefresh() {
    const auto& options = use<LowSpecOptionProxy>();
    // These names address components of the layout, so odd spellings such as "sheepSricker" must
    // stay as the layout has them.
    layout().setVisible("outerTileVisibleChecker", options->outerTileVisibleOff);
    layout().setVisible("sheepAIOffChecker", options->sheepAIOff);
    layout().setVisible("sheepEffectOffChecker", options->sheepEffectOff);
    layout().setVisible("sheepSrickerOffChecker", options->sheepStickerEffectOff);
    layout().setVisible("sheepWishBalloonChecker", options->sheepWishBalloonOff);
}

// The options say what is off, while the farm's setters take what is on, hence the negations:
// outerTileVisibleOff set to true calls setOuterTileVisible(false).
void LowSpecOptionWindowMediator::applyToFarm() const {
    const auto& options = use<LowSpecOptionProxy>();
    farm().setOuterTileVisible(!options->outerTileVisibleOff);
    farm().setAllPetNormalAIUpdateEnable(!options->sheepAIOff);
    farm().setWishBalloonVisible(!options->sheepWishBalloonOff);
}

}
