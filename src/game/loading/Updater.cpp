/*
 * Brings the installed data up to date before the game starts. run picks the server list,
 * checkPlayable asks the server whether this program may play, update downloads the patch, and
 * updated either restarts into "main" or shows the failure. Each step calls the next once it has
 * what it needs, so they run strictly in turn. The screen they write to belongs to ServiceHandler.
 */
#include "game/loading/Updater.h"

#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/ServerConnection.h"
#include "game/lib/patchStamp.h"
#include "game/loading/ServiceHandler.h"
#include "game/loading/isConfirmed.h"
#include "game/ui/layout/Layout.h"
#include "lanholm/App.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/network/FarmUpdater.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

constexpr const char *LIVE = "url_info_live.json", *TESTER = "url_info_tester.json";

}

// A player with an account may be a tester; testers have their own servers.
void Updater::run() {
    use<ServiceHandler>().show("updating");
    Lanholm::Installation& installation = game().app().installation();
    const std::string& userId = installation.getSavedUserId();
    // Without a saved id there is nobody to ask about, so the tester query is left out.
    // LoginRecord::saveLoginData stores the id.
    if (userId.empty()) {
        installation.setGameURLInfo(LIVE);
        return checkPlayable();
    }
    game().app().network().HTTPQueryAsync(
        installation.getApiBaseURL() + "isTester.php",
        game().whileRunning([this, &installation](const Lanholm::HttpAnswer& http) {
            // Anything short of a confirmation means LIVE. The list is set before checkPlayable,
            // which asks for the API address anew.
            installation.setGameURLInfo(isConfirmed(game(), http, "isTester", "1") ? TESTER : LIVE);
            checkPlayable();
        }),
        "userId=" + userId);
}

void Updater::checkPlayable() {
    Lanholm::App& app = game().app();
    app.network().HTTPQueryAsync(app.installation().getApiBaseURL() + "playable.php",
                                 game().whileRunning([this](const Lanholm::HttpAnswer& http) {
                                     // Only these two statuses stop the start here. Any other,
                                     // that of a failed request included, goes on to update.
                                     if (http.status == ServerConnection::MAINTENANCE)
                                         return use<ServiceHandler>().onServiceUnavailable(http.body);
                                     if (http.status == ServerConnection::TOO_OLD)
                                         return use<ServiceHandler>().onVersionNotSupport(http.body);
                                     update(); // which reports a missing connection
                                 }),
                                 {}, use<ServerConnection>().clientHeaders());
}

void Updater::update() {
    Lanholm::App& app = game().app();
    // updated sends the opposite event first, whether the download succeeded or failed, so the two
    // must stay paired.
    app.device().sendEvent(R"({"type": "screenLockDisabled", "option": true})");
    Layout& screen = use<ServiceHandler>().screen();
    screen.setText("totalLabel", use<LocalizeManager>().getString("UPDATE_TOTAL"));
    screen.setText("downloadLabel", use<LocalizeManager>().getString("UPDATE_DOWNLOADING"));
    const auto updater = screen.root()->add(engine::make<Lanholm::FarmUpdater>(app));
    updater->startUpdate(
        app.installation().getPatchBaseURL(), [this](int result) { updated(result); },
        screen.getComponent<Lanholm::PimObject>("totalBar"),
        screen.getComponent<Lanholm::PimObject>("downloadBar"),
        "packed.xml?" + patchStamp(use<GameTimer>().now()));
}

void Updater::updated(int result) {
    game().app().device().sendEvent(R"({"type": "screenLockDisabled", "option": false})");
    const auto& texts = use<LocalizeManager>();
    Layout& screen = use<ServiceHandler>().screen();
    screen.setVisible("downloadBar", false);
    screen.setVisible("downloadLabel", false);
    if (result == Lanholm::FarmUpdater::SUCCESS) {
        screen.setText("totalLabel", texts.getString("UPDATE_DOWNLOADING"));
        return game().app().restartGame("main");
    }
    // show switches the same layout that screen refers to, so the texts below land on the "failed"
    // state. Its retry button is bound in ServiceHandler and restarts the updater.
    use<ServiceHandler>().show("failed");
    screen.setText("totalLabel", texts.getString("UPDATE_FAILED_UPDATE"));
    screen.setText("retry", texts.getString("UPDATE_RETRY"));
    screen.setText("title", texts.getString("UPDATE_FAILED_UPDATE"));
    // The updater's result code is passed along as an argument for the message text.
    screen.setText("message", texts.getString("UPDATE_FAILED_CONNECT", result));
}

}
