#pragma once
#include "common/Cipher.h"
#include "common/Clock.h"

#include <functional>
#include <memory>
#include <string>

namespace Lanholm {

class AESCrypt;
class AdBrixMediator;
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
    std::string server;      // its address, in place of the shipped ones
    std::string platform = "android", marketName = "google";
    common::Clock* clock = nullptr; // the device's own when missing
    bool headless = false;          // starts no browser and shows no reminders, but logs them
};

// What outlives the runs of the game: the farm view, the network, the device, files and accounts. It makes a
// run, ends it and makes the next.
class App {
public:
    explicit App(const AppOptions& options = {});
    ~App();
    App(const App&) = delete;

    // Makes the run of the game that starts at an entry: "bootstrap", "updater" or "main". The app keeps it
    // until the next restart.
    std::function<std::shared_ptr<void>(const std::string& entry)> makeRun;
    // At the end of this frame the run ends with all it made, and a new one starts. Of several calls in one
    // frame the first counts.
    void restartGame(const std::string& entry);

    // The window was hidden or is back. `how` tells the game by what way the player came.
    void enterBackground();
    void enterForeground(const std::string& how = "");
    // Set by a run; called after it was told that the player is back.
    std::function<void()> checkPatchVersionWhenEnterForeground;

    // The address word of a farm that a link to the game names. The run that visits it clears it.
    std::string visitExternalFarm;

    FarmFacade& farm();
    common::Clock& clock(); // the time of everything that grows

    Installation& installation(); // addresses, versions, saved user id
    AsyncURL& network();
    FarmDownloader& downloader();
    Worker& worker();
    FarmCrypto& farmCrypto(); // for requests
    AESCrypt& aesCrypt();     // for texts within them
    SecretFiles& secretFiles();

    DeviceData& device();
    LocalPushService& localPush();
    BrowserSwitcher& browser();
    InappManager& inapp();
    LhTwitter& twitter();
    Kakao& kakao();
    AnalyTracker& tracker();
    AdBrixMediator& adBrix();

private:
    void endRun();

    struct Inside;
    std::unique_ptr<Inside> in_;
};

}
