#include "game/loading/MainEntry.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/GameTimer.h"
#include "game/lib/ServerConnection.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/LoadingScreenMediator.h"
#include "game/loading/LoginDialogs.h"
#include "game/loading/LoginRecord.h"
#include "game/loading/TevorinAgreement.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

namespace game {

void MainEntry::run() {
    if (use<TevorinAgreement>().isAccepted())
        begin();
    else
        use<TevorinAgreement>().show([this] { begin(); });
}

void MainEntry::begin() {
    isFirstStart_ = !use<LoginRecord>().account();
    game().app().checkPatchVersionWhenEnterForeground = [this] { checkPatchVersion(); };
    use<GameTimer>().begin();
    use<LoadingScreenMediator>().open();
    comeHome();
}

void MainEntry::comeHome() {
    if (!use<LoginRecord>().account()) return generateGuestID();
    if (!use<LoadEnvironmentDataCmd>().loadComplete())
        return use<LoadEnvironmentDataCmd>().run([this] { comeHome(); });
    use<LoadOwnerDataCmd>().run();
}

void MainEntry::generateGuestID() {
    BaseLanholmApiCmd command("generateGuestID.php", {});
    command.reportsErrors = false;
    runCmd(command, [this](const Answer& answer) {
        const LoginData account{answer.get<Id>("guestUserID"), answer.get<std::string>("key")};
        if (!answer.ok() || !account.isUsable()) return use<LoginDialogs>().show(answer);
        use<LoginRecord>().save(account);
        comeHome();
    });
}

// A patch may have been released while the app was in the background.
void MainEntry::checkPatchVersion() {
    const Lanholm::Installation& installation = game().app().installation();
    game().app().network().HTTPQueryAsync(
        installation.getApiBaseURL() + "checkUpdate.php",
        game().whileRunning([this](const Lanholm::HttpAnswer& http) {
            const auto answer = Answer::decode(http.body);
            const bool upToDate =
                http.status == ServerConnection::OK && answer && answer->ok() && answer->get<bool>("check");
            if (!upToDate) game().app().restartGame("updater");
        }),
        "packedURL=" + installation.getPatchBaseURL() + "packed.xml&ver=" + installation.getCurrentVersion());
}

}
