#pragma once
#include "game/model/RetryBackoff.h"
#include "game/model/farm/MonsterLists.h"

namespace game {

// A raid on the player's own farm, from the greeting at the login to the report of how it has ended.
class WolfSettlement : public Module {
public:
    explicit WolfSettlement(Game& game);

private:
    void onOwnerUpdateMonster();
    bool isToBeGreeted(const MonsterInstanceInfo& wolf) const;
    void greet(const MonsterInstanceInfo& wolf);
    void onNoticesClosed();
    void checkMyWolf();
    void wolfCheckTimer();
    void settle(const MonsterInstanceInfo& wolf);
    void showResult(const Answer& answer) const;

    std::string greeted_;         // the `createdAt` of the last wolf that was announced
    bool isGreetingHeld_ = false; // until the day's notices are closed
    RetryBackoff<Id> backoff_;    // by the wolf's type
};

}
