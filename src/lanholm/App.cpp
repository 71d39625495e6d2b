#include "lanholm/App.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "lanholm/Analytics.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/Ciphers.h"
#include "lanholm/DeviceData.h"
#include "lanholm/FarmScriptProxy.h"
#include "lanholm/InappManager.h"
#include "lanholm/Installation.h"
#include "lanholm/LocalPushService.h"
#include "lanholm/SecretFiles.h"
#include "lanholm/Social.h"
#include "lanholm/Worker.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/network/FarmDownloader.h"

namespace Lanholm {

using engine::Engine;

namespace {

Launch launcher(bool headless) {
    if (!headless) return launch;
    return [](const std::vector<std::string>& words) { common::log(words.front() + ": " + words.back()); };
}

}

struct App::Inside {
    explicit Inside(const AppOptions& options)
        : clock(options.clock ? *options.clock : ownClock)
        , installation(files, options.server)
        , farmCrypto(options.keys)
        , aesCrypt(options.keys)
        , device(files, options.platform, options.marketName)
        , localPush(launcher(options.headless))
        , browser(launcher(options.headless))
        , inapp(options.marketName) {}

    common::Clock ownClock;
    common::Clock& clock;
    engine::Files& files = Engine::get().files();
    Installation installation;
    Worker worker;
    AsyncURL network{worker};
    FarmDownloader downloader{network, worker, files};
    FarmCrypto farmCrypto;
    AESCrypt aesCrypt;
    SecretFiles secretFiles{files};
    DeviceData device;
    LocalPushService localPush;
    BrowserSwitcher browser;
    InappManager inapp;
    LhTwitter twitter;
    Kakao kakao;
    EventFile events{files};
    AnalyTracker tracker{events};
    AdBrixMediator adBrix{events};

    std::shared_ptr<FarmFacade> farm = engine::make<FarmFacade>();
    std::optional<std::string> nextEntry;
    std::shared_ptr<void> run;
};

App::App(const AppOptions& options)
    : in_(std::make_unique<Inside>(options)) {
    Engine::get().onForeground = [this](bool foreground) {
        if (foreground)
            enterForeground();
        else
            enterBackground();
    };
}

App::~App() {
    Engine::get().onForeground = nullptr;
    endRun();
}

void App::restartGame(const std::string& entry) {
    if (in_->nextEntry) return;
    in_->nextEntry = entry;
    Engine::get().atFrameEnd([this] {
        endRun();
        const std::string next = *std::exchange(in_->nextEntry, std::nullopt);
        in_->run = makeRun(next);
    });
}

void App::endRun() {
    // The scene goes first: its nodes may still tell the run that they leave.
    in_->farm->detach();
    Engine::get().root().removeAllChildren();
    in_->run.reset();

    in_->farm->endRun();
    in_->inapp.endRun();
    in_->downloader.cancelDownload();
    in_->network.stopAll();
    in_->worker.forgetResults();
    checkPatchVersionWhenEnterForeground = nullptr;
    FarmScriptProxy::shared().setScriptNotificationCallback({});
}

void App::enterBackground() { FarmScriptProxy::shared().send(FarmScriptProxy::APPLICATION_ENTER_BACKGROUND); }

void App::enterForeground(const std::string& how) {
    FarmScriptProxy::shared().send(FarmScriptProxy::APPLICATION_ENTER_FOREGROUND, how);
    if (checkPatchVersionWhenEnterForeground) checkPatchVersionWhenEnterForeground();
}

common::Clock& App::clock() { return in_->clock; }
FarmFacade& App::farm() { return *in_->farm; }
Installation& App::installation() { return in_->installation; }
AsyncURL& App::network() { return in_->network; }
FarmDownloader& App::downloader() { return in_->downloader; }
Worker& App::worker() { return in_->worker; }
FarmCrypto& App::farmCrypto() { return in_->farmCrypto; }
AESCrypt& App::aesCrypt() { return in_->aesCrypt; }
SecretFiles& App::secretFiles() { return in_->secretFiles; }
DeviceData& App::device() { return in_->device; }
LocalPushService& App::localPush() { return in_->localPush; }
BrowserSwitcher& App::browser() { return in_->browser; }
InappManager& App::inapp() { return in_->inapp; }
LhTwitter& App::twitter() { return in_->twitter; }
Kakao& App::kakao() { return in_->kakao; }
AnalyTracker& App::tracker() { return in_->tracker; }
AdBrixMediator& App::adBrix() { return in_->adBrix; }

}
