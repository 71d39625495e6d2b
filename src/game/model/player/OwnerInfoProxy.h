#pragma once
#include "common/records/User.h"
#include "game/lib/Module.h"

namespace game {

// The player: use<OwnerInfoProxy>()->level.
class OwnerInfoProxy : public Module {
public:
    static constexpr Notice<> UPDATE{"OwnerInfoProxy.UPDATE"};
    static constexpr Notice<int> UPDATE_SCORE_TIME{
        "OwnerInfoProxy.ScoreRemainTime"}; // carries the seconds of the tick
    // The time of the temporary inventory is over. Sent at every tick until an answer brings a new time.
    static constexpr Notice<> TEMP_INVEN_EXPIRED{"OwnerInfoProxy/tempInvenExpired"};

    explicit OwnerInfoProxy(Game& game);

    const common::UserRecord* operator->() const { return &user_; }
    // Members that the record lacks keep their values.
    void update(const Answer& user);

    common::Id getUserId() const { return user_.userId; }
    int64_t getMoney() const;
    int64_t getCash() const;
    int64_t getEXP() const;
    int64_t getBill() const;
    int getItemInventorySlotNum() const { return user_.itemInventorySlotNum; }
    int getDecoInventorySlotNum() const { return user_.decoInventorySlotNum; }
    int getDailyRewardCount() const { return user_.dailyRewardCount; }
    bool getsocialFriendOn() const { return user_.socialFriendOn; }
    std::optional<int> getRemainTempInvenExpireTime() const { return user_.remainTempInvenExpireTime; }

    void setFriendScore(const Answer& week);
    int getFriendScore() const { return friendScore_; }
    // Seconds left in the ranking week.
    int getFriendScoreRemainTime() const { return friendScoreRemainTime_; }
    // Whether they have bought candy before; empty when the login didn't say.
    std::optional<bool> getAlreadyChargedUser() const { return alreadyChargedUser_; }
    void setAlreadyChargedUser(std::optional<bool> charged) { alreadyChargedUser_ = charged; }

    int64_t serverTimeSec = 0;               // the server's time at the last login; it doesn't advance
    int cashValue = 99999, cashCandyNum = 0; // from the last candy balance request

private:
    void updateTime(int seconds);

    common::UserRecord user_;
    int friendScore_ = 0, friendScoreRemainTime_ = 0;
    std::optional<bool> alreadyChargedUser_ = true;
};

// Merges a user record from an answer, decrypting name and picture URL.
void mergeUser(common::UserRecord& known, const Answer& user, const Game& game);
// For `beforeDispatch` of a command whose answer is not dispatched, but brings the player's record.
void applyUser(Game& game, const Answer& answer);

}
