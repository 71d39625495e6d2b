/*
 * Collects the ids of guests from the pets and fields on screen, asks the server about them and
 * keeps their names and pictures. The pet and field lists must therefore be filled for the new
 * farm before load or refresh is called. Both go through fetch, which hands over nothing when
 * there is no one to ask about or the request fails.
 */
#include "game/model/farm/CurrentFarmGuestListProxy.h"

#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

namespace game {

std::vector<Id> CurrentFarmGuestListProxy::getGuestUserIdList() const {
    std::vector<Id> ids;
    const auto collect = [&ids](const auto& list, auto member, const Id& except) {
        for (const auto& record : list.getExceptedList(member, except))
            if (std::ranges::find(ids, record.*member) == ids.end()) ids.push_back(record.*member);
    };
    collect(use<CurrentPetListProxy>(), &PetRecord::userId, use<CurrentFarmInfoProxy>()->userId);
    // One person may own a pet here and have helped as well; the search in collect keeps only the
    // first mention.
    collect(use<CurrentPetListProxy>(), &PetRecord::helpFriendUserId, -1);
    collect(use<CurrentFieldListProxy>(), &FieldRecord::helpFriendUserId, -1);
    return ids;
}

void CurrentFarmGuestListProxy::load(std::function<void()> done) {
    fetch([this, done](const auto& guests) {
        if (guests) update(*guests);
        // This runs without guests and after a failure too, so whoever waits for the load can go
        // on.
        done();
    });
}

void CurrentFarmGuestListProxy::refresh() {
    fetch([this](const auto& guests) {
        if (guests) updateList(*guests);
    });
}

void CurrentFarmGuestListProxy::fetch(
    std::function<void(const std::optional<std::vector<GuestInfo>>&)> done) const {
    const std::vector<Id> ids = getGuestUserIdList();
    if (ids.empty()) return done(std::nullopt);
    // The answer comes after fetch has returned, so the callback is captured by value.
    runAsyncCmd(GetGuestListInfoCmd(ids), [done](const Answer& answer) {
        done(answer.ok() ? std::optional(answer.list<GuestInfo>("guestList")) : std::nullopt);
    });
}

void CurrentFarmGuestListProxy::merged(GuestInfo& guest) {
    const Lanholm::AESCrypt& cipher = game().app().aesCrypt();
    guest.name = cipher.decrypt(guest.name);
    guest.thumbnailURL = cipher.decrypt(guest.thumbnailURL);
}

}
