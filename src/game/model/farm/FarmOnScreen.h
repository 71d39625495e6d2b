#pragma once
#include "common/records/User.h"
#include "game/lib/Module.h"

namespace game {

// The player's own farm, whichever is on screen.
class OwnerFarmInfoProxy : public Module {
public:
    explicit OwnerFarmInfoProxy(Game& game);

    const common::FarmRecord* operator->() const { return &farm_; }
    void update(const common::FarmRecord& farm) { farm_ = farm; }

private:
    common::FarmRecord farm_;
};

// All farms of the player.
class OwnerFarmListInfoProxy : public Module {
public:
    explicit OwnerFarmListInfoProxy(Game& game);

    const std::vector<common::FarmRecord>& getList() const { return farms_; }

private:
    std::vector<common::FarmRecord> farms_;
};

// The farm on screen: the player's, another player's or an NPC's.
class CurrentFarmInfoProxy : public Module {
public:
    // True when the farm was switched or reloaded, or comes back after a battle; false when it was expanded.
    static constexpr Notice<bool> UPDATE{"CurrentFarmInfoProxyUpdate"};

    explicit CurrentFarmInfoProxy(Game& game);

    const common::FarmRecord* operator->() const { return &farm_; }
    bool isMyFarm() const;

    void update(const common::FarmRecord& farm, bool loadedAnew = false);
    void updateCitySize(int farmSize);

private:
    common::FarmRecord farm_;
};

// Whose farm is on screen.
class CurrentUserInfoProxy : public Module {
public:
    explicit CurrentUserInfoProxy(Game& game);

    const common::UserRecord* operator->() const { return &user_; }
    bool isNpc() const { return isNpc_; } // only the game knows what happens on an NPC farm

    void update(const common::UserRecord& user, bool isNpc);
    // From the server: members that the record lacks keep their values.
    void update(const Answer& user);

    int getFriendScore() const { return friendScore_; }
    // Presents that the player can still send this user today.
    int getPresentCount() const { return presentCount_; }

private:
    common::UserRecord user_;
    bool isNpc_ = false;
    int friendScore_ = 0, presentCount_ = 0;
};

// For a command's `canBeSent`: only while this user's farm is on screen.
std::function<bool(Game&)> onFarmOf(const common::Id& userId);
// For `beforeDispatch` of a command that changes the player's farm record.
void applyUpdatedFarms(Game& game, const Answer& answer);

}
