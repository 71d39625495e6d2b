/*
 * Starts the timer, makes sure there is an account, then loads the environment data and after it
 * the player's farm.
 */
#include "game/start/MainEntry.h"

#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/GameTimer.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "game/start/LoadOwnerDataCmd.h"
#include "game/start/LoginRecord.h"

namespace game {

void MainEntry::run() {
    use<GameTimer>().begin();
    if (use<LoginRecord>().load())
        start();
    else
        generateGuestID();
}

void MainEntry::generateGuestID() {
    send(BaseLanholmApiCmd("generateGuestID.php", {}), [this](const Answer& answer) {
        const LoginData account{answer.get<Id>("guestUserID"), answer.get<std::string>("key")};
        // Without an id and a key nothing is saved and the start goes no further.
        if (account.uid == 0 || account.key.empty()) return;
        // Saved before start(), because LoadOwnerDataCmd::run() reads the account back and returns
        // without one.
        use<LoginRecord>().save(account);
        start();
    });
}

void MainEntry::start() {
    use<LoadEnvironmentDataCmd>().run([this] { use<LoadOwnerDataCmd>().run(); });
}

}
