/*
 * Turns notices from the server connection, the error hook and the device into a message for the
 * player and a way to recover. The constructor sets up the observers, except the one for network
 * errors, which waits for reloadAfterNetworkErrors(). Script errors, a second login and damaged
 * responses lead to a restart of the app. Network errors lead to reload(), which ends the loads in
 * progress and then starts the one that fits the farm on screen.
 */
#include "game/loading/GlobalEventHandler.h"

#include "game/lib/CommandLauncher.h"
#include "game/lib/ErrorHook.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/NativeNotices.h"
#include "game/lib/ServerConnection.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/loading/LoginDialogs.h"
#include "game/loading/MainEntry.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/loading/ServiceHandler.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/AppStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "lanholm/App.h"
#include "lanholm/Social.h"

namespace game {

GlobalEventHandler::GlobalEventHandler(Game& game)
    : Module(game) {
    // Gives back a handler instead of restarting at once, so that the restart can be handed to the
    // message box. The observers copy this local, because they run after the constructor has
    // returned.
    const auto restart = [this](const char* entry) {
        return [this, entry] { this->game().app().restartGame(entry); };
    };
    observe(ErrorHook::SCRIPT_ERROR,
            [=, this] { showError("SCRIPT_ERROR_MSG", nullptr, restart("updater")); });
    observe(ServerConnection::MULTI_LOGIN_ERROR, [=, this] {
        // Until the farm has loaded, the other login may be this game's own: if its answer was lost, the
        // server has a new key and the game hasn't. The next login brings a valid one.
        if (use<LoadOwnerDataCmd>().hadLoadComplete())
            showError("TXT_MULTILOGIN_ERROR", nullptr, restart("updater"));
    });
    observe(ServerConnection::REQUEST_RESTART_GAME,
            [=, this] { showError("TXT_RESTART_GAME", nullptr, restart("updater")); });
    observe(ServerConnection::JSON_DECODE_ERROR, [=, this] {
        showError("TXT_JSON_DECODE_ERROR", "TXT_JSON_DECODE_ERROR_TITLE", restart("main"));
    });
    observe(ServerConnection::BLOCK_USER_ERROR, [this] { use<NotifyBlockedUserCmd>().run(); });
    observe(ServerConnection::REFUSED, [this](const std::string& error) {
        use<MessageBox>().showMessage(use<LocalizeManager>().getErrorString(error));
    });
    observe(ServerConnection::VERSION_NOT_SUPPORT,
            [this](const std::string& text) { use<ServiceHandler>().onVersionNotSupport(text); });
    observe(ServerConnection::SERVICE_UNAVAILABLE,
            [this](const std::string& text) { use<ServiceHandler>().onServiceUnavailable(text); });
    // The value can hold other types than a string; those and an empty string leave the open state
    // alone.
    observe(NativeNotices::APPLICATION_ENTER_FOREGROUND, [this](const NativeNotices::Value& value) {
        if (const auto* how = std::get_if<std::string>(&value); how && !how->empty()) keepOpenState(*how);
    });
}

void GlobalEventHandler::reloadAfterNetworkErrors() {
    observe(ServerConnection::NETWORK_ERROR, [this](int status) { onNetworkError(status); });
}

// A null titleKey gives the box an empty title.
void GlobalEventHandler::showError(const char* textKey, const char* titleKey,
                                   std::function<void()> then) const {
    const auto& texts = use<LocalizeManager>();
    use<MessageBox>().showError(texts.getString(textKey), std::move(then),
                                titleKey ? texts.getString(titleKey) : "");
}

// Either message leads to reload(); the status only chooses the text.
void GlobalEventHandler::onNetworkError(int status) const {
    constexpr int DISK_FULL = 507;
    if (status == DISK_FULL) return showError("TXT_DISK_FULL", "TXT_DISK_FULL_TITLE", [this] { reload(); });
    showError("TXT_NETWORK_ERROR", "TXT_NETWORK_ERROR_TITLE", [this] { reload(); });
}

void GlobalEventHandler::keepOpenState(const std::string& how) {
    game().app().kakao().openState = how;
    // The token is taken for this one way of opening only; the others just record the state.
    if (how == "loginByKakao") stayOnReturn_ = use<AppStateProxy>().stayOnReturn();
}

// Reloads the farm on screen.
void GlobalEventHandler::reload() const {
    // The old loads must end first, since the loaders ignore a new run while their own is in
    // progress. Ending them also makes their tickets stale, so a late answer to an old request is
    // dropped.
    use<CommandLauncher>().giveUp();
    use<LoadOwnerDataCmd>().giveUp();
    use<LoadFriendDataCmd>().giveUp();
    send(RELOAD);
    // On somebody else's farm the player stays only if the last login succeeded. If its answer was lost, the
    // game's key is outdated, and only a new login helps.
    if (use<LoadOwnerDataCmd>().hadLoadComplete()) {
        // NPC farms come first, as they have their own command and aren't loaded by a user id. The
        // farm's owner decides the rest: another player's farm is visited again, one's own falls
        // through to the way home.
        if (use<CurrentUserInfoProxy>().isNpc()) return use<NpcFarmVisitCmd>().runAgain();
        const auto& farm = use<CurrentFarmInfoProxy>();
        if (!farm.isMyFarm()) return use<LoadFriendDataCmd>().run(farm->userId);
    }
    // Set before comeHome(), because the loading screen picks its picture by this mode when it
    // opens.
    if (use<LoadEnvironmentDataCmd>().loadComplete())
        use<InputModeProxy>().update(InputModeProxy::RETURN_HOME_LOADING);
    use<MainEntry>().comeHome();
}

}
