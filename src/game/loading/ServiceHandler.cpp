/*
 * Owns the layout for updating, failure, maintenance and a required new version. show holds the
 * game timer, switches the state and returns the layout for the caller to fill in. The two
 * handlers of server responses decode a web address from the body and go through showWithPage,
 * which keeps it for the page button.
 */
#include "game/loading/ServiceHandler.h"

#include "engine/Engine.h"
#include "game/lib/Answer.h"
#include "game/lib/GameTimer.h"
#include "game/model/screen/AppStateProxy.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/App.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/DeviceData.h"

namespace game {

ServiceHandler::ServiceHandler(Game& game)
    : Module(game)
    , screen_(game, "ServiceUI") {
    using enum UiEventKind;
    static constexpr Binding<ServiceHandler> BINDINGS[] = {
        {"ServiceUI", "maintenance newVersion", "page", TOUCH_END, &ServiceHandler::onPage},
        {"ServiceUI", "failed maintenance newVersion", "retry", TOUCH_END, &ServiceHandler::onRetry},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    engine::Engine::get().root().add(screen_.root());
}

Layout& ServiceHandler::show(std::string_view state) {
    hold_ = use<GameTimer>().hold();
    screen_.setState(state);
    screen_.root()->setZ(state == "updating" ? 0 : 1); // an error box shows above "updating"
    return screen_;
}

void ServiceHandler::onServiceUnavailable(const std::string& text) {
    // A body that can't be decoded becomes an empty Answer, so there is no address and the page
    // button is hidden.
    const Answer answer = Answer::decode(text).value_or(Answer());
    showWithPage("maintenance", answer.get<std::string>("url"));
}

void ServiceHandler::onVersionNotSupport(const std::string& text) {
    const Lanholm::DeviceData& device = game().app().device();
    const std::string platform = device.getMeta("platform");
    // The addresses are keyed by store: on Android by the device's marketName, elsewhere by the
    // platform's own name, so a platform "ios" reads the entry "ios" under "url".
    const std::string store = platform == "android" ? device.getMeta("marketName") : platform;
    const auto address = Answer::decode(text).value_or(Answer())["url"].get<std::string>(store.c_str());
    showWithPage("newVersion", address);
}

void ServiceHandler::showWithPage(const std::string& state, const std::string& address) {
    page_ = address;
    show(state).setVisible("page", !address.empty());
}

void ServiceHandler::onPage() {
    if (page_.empty()) return;
    stayOnReturn_ = use<AppStateProxy>().stayOnReturn();
    game().app().browser().switchBrowser(page_);
}

void ServiceHandler::onRetry() { game().app().restartGame("updater"); }

}
