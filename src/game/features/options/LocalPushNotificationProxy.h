#pragma once
#include "game/lib/LocalPushEntry.h"
#include "game/lib/Module.h"

#include <vector>

namespace game {

// Schedules local push notifications about the farm when the app goes to the background.
class LocalPushNotificationProxy : public Module {
public:
    explicit LocalPushNotificationProxy(Game& game);

    // Keeps only the first entry of each type in each interval of `seconds`.
    static std::vector<LocalPushEntry> getFilteredLocalNotificationItem(std::vector<LocalPushEntry> all,
                                                                        int seconds);
    // Schedules the entries, but only the first of each type in each interval of `seconds`. A feature with
    // reminders of its own calls this when the app goes to the background.
    void addPushList(std::vector<LocalPushEntry> all, int seconds = 5 * 3600);

private:
    void scheduleAll();
    void removeAllNotification() const;

    int lastId_;
};

}
