#pragma once
#include "common/records/User.h"
#include "game/lib/DispatchResponseCmd.h"

namespace game {

// All farms of the user who was visited last; of an NPC, the states of their farm.
class FriendCityInfoListProxy : public Module {
public:
    using Farms = std::vector<common::FarmRecord>;

    explicit FriendCityInfoListProxy(Game& game)
        : Module(game) {
        use<DispatchResponseCmd>().on(DispatchResponseCmd::VISIT, "farmList",
                                      [this](const Answer& list) { update(list.as<Farms>()); });
    }

    const Farms& getInfoList() const { return farms_; }
    void update(Farms farms) { farms_ = std::move(farms); }

private:
    Farms farms_;
};

}
