#include "game/loading/MainEntry.h"

#include "engine/Engine.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/LoadingScreenMediator.h"
#include "game/loading/LoginDialogs.h"
#include "game/loading/LoginRecord.h"
#include "game/loading/TevorinAgreement.h"
#include "game/loading/isConfirmed.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "game/model/friends/SnsProxy.h"
#include "game/model/screen/AppStateProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/PopupWindowManager.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/LhTwitter.h"
#include "lanholm/network/AsyncURL.h"

namespace game {

// --- A new account

void generateGuestIDCmd::run(std::function<void()> done) {
    launched_ = true;
    BaseLanholmApiCmd command("generateGuestID.php", {});
    command.appliesAnswer = command.reportsErrors = false;
    runCmd(command, [this, done = std::move(done)](const Answer& answer) {
        const LoginData account{answer.get<Id>("guestUserID"), answer.get<std::string>("key")};
        if (!answer.ok() || !account.isUsable()) return use<LoginDialogs>().show(answer);
        use<LoginRecord>().saveLoginData(account);
        done();
    });
}

// --- The way to the farm

MainEntry::MainEntry(Game& game)
    : Module(game)
    , untilFirstFarm_(use<GameTimer>().hold()) {
    observe(GameSceneMediator::INIT, [this] { untilFirstFarm_.reset(); });
    game.app().checkPatchVersionWhenEnterForeground = [this] { checkPatchVersion(); };
    looksForLink_ = engine::Engine::get().eachFrame([this](float) { VISIT_FRIEND_FARM(); });
}

void MainEntry::run() {
    if (!use<TevorinAgreement>().isAccepted())
        return use<TevorinAgreement>().setAgreementText([this] { run(); });
    use<GameTimer>().begin();
    use<GlobalEventHandler>().reloadAfterNetworkErrors();
    comeHome();
    use<LoadingScreenMediator>().open();
}

void MainEntry::comeHome() {
    if (!use<LoginRecord>().loadLoginData()) return use<generateGuestIDCmd>().run([this] { comeHome(); });
    takeAccount(*use<LoginRecord>().loadLoginData());
    if (!use<LoadEnvironmentDataCmd>().loadComplete())
        return use<LoadEnvironmentDataCmd>().run([this] { comeHome(); });
    use<LoadOwnerDataCmd>().run();
}

void MainEntry::takeAccount(const LoginData& account) const {
    auto& sns = use<SnsProxy>();
    sns.platformId = account.uid;
    sns.key = account.key;
    sns.guest = account.guest;
    if (sns.guest) game().app().twitter().logout(); // still logged in if linking the account failed halfway
}

// Follows a link to another farm. Until the player's own farm has loaded, the link waits, and is followed
// when that load ends. It also waits for the answers to commands, and until a cut scene, or what came by
// itself such as a story, has been seen.
void MainEntry::VISIT_FRIEND_FARM() {
    if (game().app().visitExternalFarm.empty()) return linkWaits_.reset();
    linkWaits_ = use<PopupWindowManager>().hold(); // what else is to be told comes at home
    if (!use<LoadOwnerDataCmd>().hadLoadComplete() || use<InputModeProxy>().isLoadingFarm() ||
        use<CommandLauncher>().workingCount() > 0 || use<BusyIndicatorMediator>().isShown() ||
        use<EffectStateProxy>().isRunning() || use<PopupWindowManager>().isOpenByItself())
        return;
    // What else is open is about the farm that the player leaves.
    use<MessageBox>().hide();
    if (use<MessageBox>().isVisible()) return; // it needs an answer
    use<PopupWindowManager>().closeAll();
    use<LoadFriendDataCmd>().runByAddress(std::exchange(game().app().visitExternalFarm, {}));
}

// A patch may have been released while the app was in the background.
void MainEntry::checkPatchVersion() {
    if (!use<AppStateProxy>().foregroundToRestartGame()) return;
    const Lanholm::Installation& installation = game().app().installation();
    game().app().network().HTTPQueryAsync(installation.getApiBaseURL() + "checkUpdate.php",
                                          game().whileRunning([this](const Lanholm::HttpAnswer& http) {
                                              if (!isConfirmed(game(), http, "check", "true"))
                                                  game().app().restartGame("updater");
                                          }),
                                          "packedURL=" + installation.getPatchBaseURL() +
                                              "packed.xml&ver=" + installation.getCurrentVersion());
}

}
