#include "game/loading/GlobalEventHandler.h"

#include "game/lib/CommandLauncher.h"
#include "game/lib/ErrorHook.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/ServerConnection.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/MainEntry.h"
#include "game/loading/ServiceHandler.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "lanholm/App.h"

namespace game {

GlobalEventHandler::GlobalEventHandler(Game& game)
    : Module(game) {
    const auto restart = [this](const char* entry) {
        return [this, entry] { this->game().app().restartGame(entry); };
    };
    observe(ErrorHook::SCRIPT_ERROR,
            [=, this] { showError("SCRIPT_ERROR_MSG", nullptr, restart("updater")); });
    observe(ServerConnection::NETWORK_ERROR, [this] { onNetworkError(); });
    observe(ServerConnection::MULTI_LOGIN_ERROR,
            [=, this] { showError("TXT_MULTILOGIN_ERROR", nullptr, restart("updater")); });
    observe(ServerConnection::REQUEST_RESTART_GAME,
            [=, this] { showError("TXT_RESTART_GAME", nullptr, restart("updater")); });
    observe(ServerConnection::JSON_DECODE_ERROR, [=, this] {
        showError("TXT_JSON_DECODE_ERROR", "TXT_JSON_DECODE_ERROR_TITLE", restart("main"));
    });
    observe(ServerConnection::BLOCK_USER_ERROR, [this] { reload(); }); // the login says for how long
    observe(ServerConnection::REFUSED, [this](const std::string& error) {
        use<MessageBox>().showMessage(use<LocalizeManager>().getErrorString(error));
    });
    observe(ServerConnection::VERSION_NOT_SUPPORT,
            [this](const std::string& text) { use<ServiceHandler>().onVersionNotSupport(text); });
    observe(ServerConnection::SERVICE_UNAVAILABLE,
            [this](const std::string& text) { use<ServiceHandler>().onServiceUnavailable(text); });
}

void GlobalEventHandler::showError(const char* textKey, const char* titleKey,
                                   std::function<void()> then) const {
    const auto& texts = use<LocalizeManager>();
    use<MessageBox>().show({.text = texts.getString(textKey),
                            .onAnswer = [then = std::move(then)](auto) { then(); },
                            .title = titleKey ? texts.getString(titleKey) : ""});
}

void GlobalEventHandler::onNetworkError() const {
    showError("TXT_NETWORK_ERROR", "TXT_NETWORK_ERROR_TITLE", [this] { reload(); });
}

// Reloads the farm on screen.
void GlobalEventHandler::reload() const {
    use<CommandLauncher>().giveUp();
    use<LoadOwnerDataCmd>().giveUp();
    use<LoadFriendDataCmd>().giveUp();
    const auto& farm = use<CurrentFarmInfoProxy>();
    if (farm->userId != 0 && !farm.isMyFarm()) return use<LoadFriendDataCmd>().run(farm->userId);
    if (farm->userId != 0) use<InputModeProxy>().update(InputModeProxy::RETURN_HOME_LOADING);
    use<MainEntry>().comeHome();
}

}
