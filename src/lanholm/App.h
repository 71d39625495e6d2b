#pragma once
#include "common/Cipher.h"
#include "common/Clock.h"
#include "common/Token.h"

#include <functional>
#include <memory>
#include <string>

namespace Lanholm {

class AESCrypt;
class AdBrixMediator;
class AdsManager;
class AnalyTracker;
class AsyncURL;
class BrowserSwitcher;
class DeviceData;
class FarmCrypto;
class FarmDownloader;
class FarmFacade;
class InappManager;
class Installation;
class LhTwitter;
class LocalPushService;
class SecretFiles;
class Worker;
struct Kakao;

struct AppOptions {
    common::CipherKeys keys; // shared with the server
    std::string server;      // its URL, overriding the shipped ones
    std::string platform = "android", marketName = "google";
    common::Clock* clock = nullptr; // null: the system clock
    bool headless = false;          // logs browser launches and notifications instead of showing them
};

// What outlives the runs of the game: the farm view, the network, the device, files and accounts. It creates
// and destroys the runs.
class App {
public:
    explicit App(const AppOptions& options = {});
    ~App();
    App(const App&) = delete;

    // The factory for a run that starts at an entry: "bootstrap", "updater" or "main". The app keeps the run
    // until the next restart.
    std::function<common::Token(const std::string& entry)> makeRun;
    // Destroys the run at the end of this frame and starts a new one. Of several calls in one frame the first
    // wins.
    void restartGame(const std::string& entry);

    // The window was hidden or restored. `how` says how the player came back.
    void enterBackground();
    void enterForeground(const std::string& how = "");
    // Set by a run; called after the foreground notice.
    std::function<void()> checkPatchVersionWhenEnterForeground;

    // The farm that a deep link names by its external id. The run that visits the farm clears it.
    std::string visitExternalFarm;

    FarmFacade& farm();
    common::Clock& clock(); // game time

    Installation& installation(); // URLs, versions, saved user id
    AsyncURL& network();
    FarmDownloader& downloader();
    Worker& worker();
    FarmCrypto& farmCrypto(); // for requests
    AESCrypt& aesCrypt();     // for strings within them
    SecretFiles& secretFiles();

    DeviceData& device();
    LocalPushService& localPush();
    BrowserSwitcher& browser();
    InappManager& inapp();
    AdsManager& ads();
    LhTwitter& twitter();
    Kakao& kakao();
    AnalyTracker& tracker();
    AdBrixMediator& adBrix();

private:
    void endRun();

    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}
