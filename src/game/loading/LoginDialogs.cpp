/*
 * Answers a refused login with the dialog that fits, and leads from there to another attempt or a
 * restart. show() looks at the state first, for blocked accounts and those awaiting deletion, and
 * then at the error. The dialogs for these two states take their times from OwnerInfoProxy, so it
 * must be up to date before they run. The dialogs return at once, and their handlers carry the
 * flow on when the player has answered.
 */
#include "game/loading/LoginDialogs.h"

#include "common/Log.h"
#include "common/Refusals.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoginRecord.h"
#include "game/loading/MainEntry.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "lanholm/App.h"
#include "lanholm/Social.h"

namespace game {

namespace {

constexpr int HOUR = 3600, DAY = 24 * HOUR;

void restart(Game& game) {
    game.use<InputModeProxy>().update(InputModeProxy::HOME_SELECT);
    game.app().restartGame("main");
}

}

// --- A blocked account

void NotifyBlockedUserCmd::run() const {
    // Three cases: a positive number is the seconds left, 0 is a block for ever, and no value is a
    // block of unknown length. 100000 seconds read as 1 day and 3 hours.
    const std::optional<int> end = use<OwnerInfoProxy>()->remainingBlockEnd;
    const int left = end.value_or(0);
    const auto& texts = use<LocalizeManager>();
    const std::string text = left > 0 ? texts.getString("BLOCK_USER_TXT1", left / DAY, left % DAY / HOUR)
                                      : texts.getString("BLOCK_USER_TXT2");
    // An empty optional doesn't equal 0, so a block of unknown length shows the same text as a
    // permanent one but keeps the stored login.
    use<MessageBox>().showError(text, [this, isForEver = end == 0] {
        if (isForEver) use<LoginRecord>().forget();
        Lanholm::Kakao& kakao = game().app().kakao();
        if (!kakao.logined) return restart(game());
        // The restart waits for the logout's callback, so the game doesn't start again in the
        // middle of it.
        kakao.logout(game().whileRunning([this] { restart(game()); }));
    });
}

// --- An account that waits for its deletion

void CheckUnregisterUserCmd::run(std::function<void()> done) const {
    const int left = use<OwnerInfoProxy>()->remainRemoveTime.value_or(0);
    // Holds the game timer while the question is open. The handler's copies share this one hold,
    // so the answer releases it for all of them; a return to run() takes a new one.
    const auto noTicks = std::make_shared<Token>(use<GameTimer>().hold());
    const auto onAnswer = [=, this, done = std::move(done)](MessageBox::Choice answer) {
        noTicks->reset();
        // YES keeps the account here, while in confirmLeaving() it gives the account up.
        answer == MessageBox::Choice::YES ? cancelRemoval(done) : confirmLeaving(done);
    };
    use<MessageBox>().show(
        {.text = use<LocalizeManager>().getString("KAKAO_OUT_CANCLE_TXT1", left / DAY, left % DAY / HOUR),
         .kind = MessageBox::Kind::ACCOUNT_DELETION,
         .onAnswer = onAnswer,
         .needsAnswer = true});
}

// Whoever leaves can't come back to this farm, so one hasty tap isn't enough.
void CheckUnregisterUserCmd::confirmLeaving(const std::function<void()>& done) const {
    const auto onAnswer = [this, done](MessageBox::Choice answer) {
        // Anything but YES goes back to the first question, so the two dialogs alternate until the
        // player keeps the farm or confirms the loss.
        if (answer != MessageBox::Choice::YES) return run(done);
        Lanholm::Kakao& kakao = game().app().kakao();
        if (!kakao.logined) return leave();
        // A Kakao account is unregistered there first, and the local login is forgotten only in
        // the callback.
        kakao.unregist(game().whileRunning([this] { leave(); }));
    };
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("TXT_LEAVE_FOR_GOOD"),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = onAnswer,
                            .needsAnswer = true});
}

void CheckUnregisterUserCmd::cancelRemoval(const std::function<void()>& done) const {
    BaseLanholmApiCmd command("cancleUnregisterUser.php", {{"userId", PLAYER}});
    command.sendsLoginKey = command.reportsErrors = false;
    runCmd(command, [this, done](const Answer& answer) {
        if (answer.ok()) return done();
        // `done` follows a refusal as well: it logs in again, and if the account still awaits its
        // deletion, the question comes back.
        use<MessageBox>().showError(use<LocalizeManager>().getErrorString(answer.error()), done);
    });
}

void CheckUnregisterUserCmd::leave() const {
    // Forgotten before the restart, so the new start doesn't log in with the abandoned account.
    use<LoginRecord>().forget();
    restart(game());
}

// --- Other refusals

void LoginDialogs::show(const Answer& login) const {
    if (login.state() == "block") return use<NotifyBlockedUserCmd>().run();
    if (login.state() == "unregister") return use<CheckUnregisterUserCmd>().run([this] { tryAgain(); });
    // Another stored login is tried first; a new farm is offered only when there is none to take.
    if (login.error() == common::USER_NOT_REGISTERED)
        return use<LoginRecord>().takeAnother() ? tryAgain() : offerNewFarm();
    const auto& texts = use<LocalizeManager>();
    // A damaged response arrives as an empty Answer without an error string, so it gets the text
    // for unreadable data.
    use<MessageBox>().showError(login.error().empty() ? texts.getString("TXT_JSON_DECODE_ERROR")
                                                      : texts.getErrorString(login.error()),
                                [this] { tryAgain(); });
}

void LoginDialogs::offerNewFarm() const {
    common::log("This server doesn't know your farm. If it should, look at --server and --home.");
    const auto onAnswer = [this](MessageBox::Choice answer) {
        // Both choices log in again. After a no the login is unchanged, so the question returns
        // for as long as the server doesn't know the account.
        if (answer == MessageBox::Choice::YES) use<LoginRecord>().beginAnew();
        tryAgain();
    };
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("TXT_UNKNOWN_ACCOUNT"),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = onAnswer,
                            .needsAnswer = true});
}

// Relies on the failed load being over, which LoadOwnerDataCmd sees to by calling giveUp() before
// show().
void LoginDialogs::tryAgain() const { use<MainEntry>().comeHome(); }

}
