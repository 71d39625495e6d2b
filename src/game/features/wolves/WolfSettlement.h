#pragma once
#include "game/model/RetryBackoff.h"
#include "game/model/farm/MonsterLists.h"

namespace game {

// A raid on the player's own farm, from the greeting at the login to the report of how it has ended.
class WolfSettlement : public Module {
public:
    explicit WolfSettlement(Game& game);

    // The day's notices come before the greeting: their popup says whether they are due, and when they are
    // closed.
    std::function<bool()> checkNoticeTime;
    void onNoticesClosed();

private:
    void onOwnerUpdateMonster();
    void checkMyWolf();
    void wolfCheckTimer();
    void settle(const MonsterInstanceInfo& wolf);
    void showResult(const Answer& answer) const;

    bool isGreetingHeld_ = false;
    RetryBackoff<Id> backoff_; // by the wolf's type
};

}
