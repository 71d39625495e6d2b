#pragma once
#include "game/lib/LocalPushEntry.h"
#include "game/lib/Module.h"

#include <vector>

namespace game {

// While the player is away, the device itself reminds them of what happens on the farm.
class LocalPushNotificationProxy : public Module {
public:
    explicit LocalPushNotificationProxy(Game& game);

    // Nobody wants to hear of each single sheep: of every type, only the first in each so many seconds.
    static std::vector<LocalPushEntry> getFilteredLocalNotificationItem(std::vector<LocalPushEntry> all,
                                                                        int seconds);

private:
    void scheduleAll();
    void addPushList(std::vector<LocalPushEntry> all, int seconds = 5 * 3600);
    void removeAllNotification() const;

    int lastId_;
};

}
