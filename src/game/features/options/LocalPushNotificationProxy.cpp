/*
 * Turns the farm's upcoming events into local push notifications while the app is in the
 * background. On entering the background, the lists of pets and fields are taken for the enabled
 * options, thinned out per type and interval, and scheduled; on return to the foreground all of
 * them are cancelled. lastId_ numbers the notifications and is kept in a file.
 */
#include "game/features/options/LocalPushNotificationProxy.h"

#include "game/lib/GameJSON.h"
#include "game/lib/NativeNotices.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/screen/OptionProxy.h"
#include "lanholm/App.h"
#include "lanholm/LocalPushService.h"

#include <set>

namespace game {

namespace {

constexpr const char* FILE_NAME = "maxNotiId.dat";

struct LastPush {
    int id = 0;
    template <class R> static constexpr common::Member MEMBERS[] = {common::member<&R::id>("id")};
};

}

LocalPushNotificationProxy::LocalPushNotificationProxy(Game& game)
    : Module(game)
    , lastId_(use<GameJSON>().loadTable<LastPush>(FILE_NAME).value_or(LastPush{}).id) {
    observe(NativeNotices::APPLICATION_ENTER_BACKGROUND, [this] { scheduleAll(); });
    observe(NativeNotices::APPLICATION_ENTER_FOREGROUND, [this] { removeAllNotification(); });
}

void LocalPushNotificationProxy::scheduleAll() {
    constexpr int HALF_AN_HOUR = 1800;
    const auto& options = use<OptionProxy>();
    const auto pets = use<OwnerPetListProxy>().getPushList();
    const auto fields = use<OwnerFieldListProxy>().getPushList();
    // Wool uses intervals of half an hour; the other lists use the default of five hours.
    if (options->woolNotificationEnable) addPushList(pets.harvest, HALF_AN_HOUR);
    if (options->hungryNotificationEnable) addPushList(pets.hungry);
    if (options->babyNotificationEnable) addPushList(pets.babyHungry);
    if (options->cropNotificationEnable) {
        addPushList(fields.harvest);
        addPushList(fields.withered);
    }
}

std::vector<LocalPushEntry>
LocalPushNotificationProxy::getFilteredLocalNotificationItem(std::vector<LocalPushEntry> all, int seconds) {
    std::ranges::sort(all, {}, &LocalPushEntry::seconds);
    std::vector<LocalPushEntry> first;
    std::set<std::pair<int, std::string>> known;
    // Sorting first makes the earliest entry win its interval. With intervals of 18000, entries of
    // one type at 100, 17000 and 18100 fall into intervals 0, 0 and 1, so 100 and 18100 remain. A
    // negative time is rejected before emplace(), so it does not occupy interval 0. `seconds` must
    // not be 0.
    for (LocalPushEntry& entry : all)
        if (entry.seconds >= 0 && known.emplace(entry.seconds / seconds, entry.type).second)
            first.push_back(std::move(entry));
    return first;
}

// An entry that is due already is not scheduled, but still suppresses the others of its interval.
void LocalPushNotificationProxy::addPushList(std::vector<LocalPushEntry> all, int seconds) {
    for (const auto& [due, message, type] : getFilteredLocalNotificationItem(std::move(all), seconds))
        if (due > 0 && !message.empty()) game().app().localPush().addPush(++lastId_, due, message);
    use<GameJSON>().saveTable(FILE_NAME, LastPush{lastId_});
}

void LocalPushNotificationProxy::removeAllNotification() const {
    use<GameJSON>().saveTable(FILE_NAME, LastPush{});
    game().app().localPush().cancelAllPush();
}

}
