#pragma once
#include "game/lib/Module.h"

namespace game {

// While friend requests wait for an answer, the friend panel's search button wriggles once a second.
class FriendRequestReminder : public Module {
public:
    explicit FriendRequestReminder(Game& game);

private:
    void onEffectRequest_Recv();
    void wriggleLater();
    void wriggle() const;

    Token friendBtnScheduleID_; // the wriggling goes on while it lives
};

}
