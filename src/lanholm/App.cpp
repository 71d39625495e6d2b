/*
 * Builds the long-lived services once and hosts one run of the game at a time on top of them.
 * `restartGame` queues a restart; at the end of the frame `endRun` tears down the old run and
 * `makeRun` builds the next, so `makeRun` must be set by then. Window changes come in through the
 * engine's `onForeground` hook and go out as FarmScriptProxy notifications.
 */
#include "lanholm/App.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Focus.h"
#include "lanholm/AdsManager.h"
#include "lanholm/Analytics.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/Ciphers.h"
#include "lanholm/DeviceData.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/InappManager.h"
#include "lanholm/Installation.h"
#include "lanholm/LhTwitter.h"
#include "lanholm/LocalPushService.h"
#include "lanholm/SecretFiles.h"
#include "lanholm/ServerReports.h"
#include "lanholm/Social.h"
#include "lanholm/Worker.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/network/FarmDownloader.h"

namespace Lanholm {

using engine::Engine;

namespace {

constexpr double LONG_AWAY = 20; // seconds at another window

// With `headless`, the first and last words go to the log: {"xdg-open", url} is logged as
// "xdg-open: " and the URL.
Launch launcher(bool headless) {
    if (!headless) return launch;
    return [](const std::vector<std::string>& words) { common::log(words.front() + ": " + words.back()); };
}

}

// Members are built in the order of their declaration, not that of the initializer list, and
// several take references to earlier ones: `installation` needs `files`, `downloader` needs
// `network` and `worker`. Keep each below what it uses. Destruction goes the other way, so `run`,
// the last, goes first.
struct App::Impl {
    explicit Impl(const AppOptions& options)
        : clock(options.clock ? *options.clock : ownClock)
        , installation(files, options.server)
        , farmCrypto(options.keys)
        , aesCrypt(options.keys)
        , reports(options.keys, installation, network)
        , device(files, options.platform, options.marketName)
        , localPush(launcher(options.headless))
        , browser(launcher(options.headless))
        , inapp(files, clock, options.keys)
        , ads(files, clock, options.keys, reports)
        , twitter(files, secretFiles, clock, options.keys, reports) {
        // The handler keeps `this`, which stays valid because the Impl sits behind a unique_ptr
        // and doesn't move.
        browser.showInstead(LhTwitter::ADDRESS, [this](const std::string& url) { twitter.showPage(url); });
    }

    common::Clock ownClock;
    common::Clock& clock;
    engine::Files& files = Engine::get().files();
    Installation installation;
    Worker worker;
    AsyncURL network{worker};
    FarmDownloader downloader{network, worker, files, installation};
    FarmCrypto farmCrypto;
    AESCrypt aesCrypt;
    SecretFiles secretFiles{files};
    ServerReports reports;
    DeviceData device;
    LocalPushService localPush;
    BrowserSwitcher browser;
    InappManager inapp;
    AdsManager ads;
    LhTwitter twitter;
    Kakao kakao;
    EventFile events{files};
    AnalyTracker tracker{events};
    AdBrixMediator adBrix{events};

    // Held here as well as in the scene, so the farm view survives when `endRun` empties the
    // scene.
    std::shared_ptr<FarmFacade> farm = engine::make<FarmFacade>();
    common::Token focus = engine::whenBackInFocus(
        LONG_AWAY, [] { FarmScriptProxy::shared().send(FarmScriptProxy::WINDOW_BACK_IN_FOCUS); });
    // Set while a restart waits for the end of the frame; empty otherwise.
    std::optional<std::string> nextEntry;
    common::Token run;
};

App::App(const AppOptions& options)
    : impl_(std::make_unique<Impl>(options)) {
    Engine::get().onForeground = [this](bool foreground) {
        if (foreground)
            enterForeground();
        else
            enterBackground();
    };
}

App::~App() {
    // The hook captures `this`, so it's removed before anything is torn down.
    Engine::get().onForeground = nullptr;
    endRun();
}

void App::restartGame(const std::string& entry) {
    if (impl_->nextEntry) return;
    impl_->nextEntry = entry;
    // The caller may be part of the run that is to be destroyed, so the work waits until the frame
    // is over.
    Engine::get().atFrameEnd([this] {
        endRun();
        Engine::get().fitToWindow();
        // Emptied before the new run is built, so that a restart requested during its construction
        // is queued instead of being taken for a repeat.
        const std::string next = *std::exchange(impl_->nextEntry, std::nullopt);
        impl_->run = makeRun(next);
    });
}

void App::endRun() {
    // The scene is destroyed first: its nodes may still call into the run as they exit.
    impl_->farm->detach();
    Engine::get().root().removeAllChildren();
    impl_->run.reset();

    // With the run gone, the services drop what they still hold for it: handlers, downloads,
    // requests and results. Otherwise a late answer could call into a destroyed run. The
    // foreground hook and the script callback are cleared for the same reason.
    impl_->farm->endRun();
    impl_->inapp.endRun();
    impl_->ads.endRun();
    impl_->downloader.cancelDownload();
    impl_->network.stopAll();
    impl_->worker.forgetResults();
    checkPatchVersionWhenEnterForeground = nullptr;
    FarmScriptProxy::shared().setScriptNotificationCallback({});
}

void App::enterBackground() { FarmScriptProxy::shared().send(FarmScriptProxy::APPLICATION_ENTER_BACKGROUND); }

void App::enterForeground(const std::string& how) {
    // `how` is sent as a string even when empty, whereas the background notice carries no payload.
    FarmScriptProxy::shared().send(FarmScriptProxy::APPLICATION_ENTER_FOREGROUND, how);
    if (checkPatchVersionWhenEnterForeground) checkPatchVersionWhenEnterForeground();
}

common::Clock& App::clock() { return impl_->clock; }
FarmFacade& App::farm() { return *impl_->farm; }
Installation& App::installation() { return impl_->installation; }
AsyncURL& App::network() { return impl_->network; }
FarmDownloader& App::downloader() { return impl_->downloader; }
Worker& App::worker() { return impl_->worker; }
FarmCrypto& App::farmCrypto() { return impl_->farmCrypto; }
AESCrypt& App::aesCrypt() { return impl_->aesCrypt; }
SecretFiles& App::secretFiles() { return impl_->secretFiles; }
DeviceData& App::device() { return impl_->device; }
LocalPushService& App::localPush() { return impl_->localPush; }
BrowserSwitcher& App::browser() { return impl_->browser; }
InappManager& App::inapp() { return impl_->inapp; }
AdsManager& App::ads() { return impl_->ads; }
LhTwitter& App::twitter() { return impl_->twitter; }
Kakao& App::kakao() { return impl_->kakao; }
AnalyTracker& App::tracker() { return impl_->tracker; }
AdBrixMediator& App::adBrix() { return impl_->adBrix; }

}
