#pragma once
#include "common/records/User.h"
#include "game/lib/Module.h"

namespace game {

// What the player may still do today on the farm that they visited last: use<FriendApProxy>()->feed.
class FriendApProxy : public Module {
public:
    static constexpr Notice<> UPDATE{"FriendApProxy_UPDATE"};

    explicit FriendApProxy(Game& game);

    const common::FriendPointsRecord* operator->() const { return &points_; }
    void update(const common::FriendPointsRecord& points);
    // Like `update`, but `help` never rises: the answers to two helps may come in the wrong order.
    void updateInfo(common::FriendPointsRecord points);

private:
    common::FriendPointsRecord points_;
    bool hasPoints_ = false;
};

}
