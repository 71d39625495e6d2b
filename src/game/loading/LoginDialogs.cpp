#include "game/loading/LoginDialogs.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoginRecord.h"
#include "game/loading/MainEntry.h"
#include "game/model/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"

namespace game {

namespace {

constexpr int HOUR = 3600, DAY = 24 * HOUR;
constexpr const char* UNKNOWN_ACCOUNT = "user not registered";

}

void LoginDialogs::show(const Answer& login) const {
    if (login.state() == "block") return notifyBlockedUser();
    if (login.state() == "unregister") return checkUnregisterUser();
    if (login.error() == UNKNOWN_ACCOUNT) return offerNewFarm();
    const auto& texts = use<LocalizeManager>();
    showErrorAndRetry(login.error().empty() ? texts.getString("TXT_JSON_DECODE_ERROR")
                                            : texts.getErrorString(login.error()));
}

void LoginDialogs::notifyBlockedUser() const {
    const int left = use<OwnerInfoProxy>()->remainingBlockEnd.value_or(0);
    const auto& texts = use<LocalizeManager>();
    showErrorAndRetry(left > 0 ? texts.getString("BLOCK_USER_TXT1", left / DAY, left % DAY / HOUR)
                               : texts.getString("BLOCK_USER_TXT2"));
}

// A pending account deletion can still be withdrawn.
void LoginDialogs::checkUnregisterUser() const {
    const int left = use<OwnerInfoProxy>()->remainRemoveTime.value_or(0);
    use<MessageBox>().show(
        {.text = use<LocalizeManager>().getString("KAKAO_OUT_CANCLE_TXT1", left / DAY, left % DAY / HOUR),
         .kind = MessageBox::Kind::ACCOUNT_DELETION,
         .onAnswer = [this](MessageBox::Answer answer) {
             answer == MessageBox::Answer::YES ? cancelRemoval() : tryAgain();
         }});
}

void LoginDialogs::cancelRemoval() const {
    BaseLanholmApiCmd command("cancleUnregisterUser.php", {{"userId", PLAYER}});
    command.sendsLoginKey = command.reportsErrors = false;
    runCmd(command, [this](const Answer& answer) {
        if (answer.ok()) return tryAgain();
        showErrorAndRetry(use<LocalizeManager>().getErrorString(answer.error()));
    });
}

void LoginDialogs::offerNewFarm() const {
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("TXT_UNKNOWN_ACCOUNT"),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = [this](MessageBox::Answer answer) {
                                if (answer == MessageBox::Answer::YES) use<LoginRecord>().forget();
                                tryAgain();
                            }});
}

void LoginDialogs::showErrorAndRetry(const std::string& text) const {
    use<MessageBox>().show({.text = text, .onAnswer = [this](auto) { tryAgain(); }});
}

void LoginDialogs::tryAgain() const { use<MainEntry>().comeHome(); }

}
