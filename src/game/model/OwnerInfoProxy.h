#pragma once
#include "common/records/User.h"
#include "game/lib/Module.h"

namespace game {

// The player: use<OwnerInfoProxy>()->level.
class OwnerInfoProxy : public Module {
public:
    static constexpr Notice<> UPDATE{"OwnerInfoProxy.UPDATE"};
    static constexpr Notice<> UPDATE_SCORE_TIME{"OwnerInfoProxy.ScoreRemainTime"}; // every second

    explicit OwnerInfoProxy(Game& game);

    const common::UserRecord* operator->() const { return &user_; }

    int getFriendScore() const { return friendScore_; }
    // Seconds left in the ranking week.
    int getFriendScoreRemainTime() const { return friendScoreRemainTime_; }
    bool getAlreadyChargedUser() const { return alreadyChargedUser_; } // has bought candy before

private:
    void update(const Answer& user);
    void updateTime(int seconds);

    common::UserRecord user_;
    int friendScore_ = 0, friendScoreRemainTime_ = 0;
    bool alreadyChargedUser_ = true;
};

// Merges a user record from an answer, decrypting name and picture URL.
void mergeUser(common::UserRecord& known, const Answer& user, const Game& game);

}
