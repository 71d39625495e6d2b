/*
 * Carries the options window's login and logout through Twitter, the server and the saved login.
 * After a login the account is registered: "success" ends the guest state, while "already exists"
 * asks whether to move to the linked account, which ends in a restart. The guest flag lives in
 * SnsProxy and is saved through LoginRecord, so both must change together, as setGuest does.
 */
#include "game/features/social/TwitterLink.h"

#include "game/features/social/TwitterCommands.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoginRecord.h"
#include "game/model/friends/SnsProxy.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

TwitterLink::TwitterLink(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr Binding<TwitterLink> BINDINGS[] = {
        {"OptionWindowUI", "default", "btn_login", TOUCH_END, &TwitterLink::onTouchSNSLoginBtn},
        {"OptionWindowUI", "default", "btn_logout", TOUCH_END, &TwitterLink::onTouchSNSLogoutBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void TwitterLink::onTouchSNSLoginBtn() {
    game().app().twitter().login(game().whileRunning([this] {
        // The callback gets no result, so the login state is asked for to tell success from
        // failure.
        if (game().app().twitter().isLogin()) return registerTwitter();
        use<MessageBox>().tell("TWITTER_LOGIN_FAILED");
    }));
}

void TwitterLink::registerTwitter() {
    runAsyncCmd(RegisterTwitterCmd(game().app()), {.busy = true}, [this](const Answer& answer) {
        // Takes the Twitter login back when the server refuses to register it, so the two don't
        // disagree.
        if (!answer.ok()) return game().app().twitter().logout();
        const auto result = answer.get<std::string>("result");
        if (result == "success") saveTwitter();
        if (result == "already exists") offerLinkedAccount();
    });
}

void TwitterLink::offerLinkedAccount() {
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("TXT_TWITTER_CONNECT"),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = [this](MessageBox::Choice answer) {
                                // Declining also logs out of Twitter, since that login belongs to
                                // another account and this one remains unlinked.
                                answer == MessageBox::Choice::YES ? connectAccount()
                                                                  : game().app().twitter().logout();
                            }});
}

// The restart takes all lists of the former account with it.
void TwitterLink::connectAccount() const {
    runAsyncCmd(ConnectAccountByTwitterIdCmd(game().app()), {.busy = true}, [this](const Answer& answer) {
        if (!answer.ok()) return;
        const LoginData account{answer.get<Id>("userId"), answer.get<std::string>("key"), false};
        // Checked before saving, so an answer without a usable id and key doesn't replace the
        // login of the present account.
        if (!account.isUsable()) return use<MessageBox>().tell("TWITTER_LOGIN_FAILED");
        // Must come before the restart, which is to begin with the new account.
        use<LoginRecord>().saveLoginData(account);
        game().app().restartGame("main");
    });
}

void TwitterLink::onTouchSNSLogoutBtn() {
    // The device logs out and becomes a guest at once. The server is told last and its answer
    // isn't looked at.
    game().app().twitter().logout();
    removeTwitter();
    runAsyncCmd(UnregisterTwitterCmd(), CommandProgress{.busy = true});
}

void TwitterLink::setGuest(bool guest) const {
    auto& sns = use<SnsProxy>();
    sns.guest = guest;
    // Id and key are written back unchanged along with the flag. The options hear of it last, when
    // the new state is in place.
    use<LoginRecord>().saveLoginData({sns.platformId, sns.key, guest});
    send(OptionProxy::UPDATE);
}

}
