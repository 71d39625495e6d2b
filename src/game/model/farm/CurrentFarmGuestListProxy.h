#pragma once
#include "common/records/Guest.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/model/ListProxy.h"

namespace game {

using common::GuestInfo;

struct GetGuestListInfoCmd : BaseLanholmApiCmd {
    explicit GetGuestListInfoCmd(const std::vector<Id>& userIds)
        : BaseLanholmApiCmd("getGuestListInfo.php", {{"guestList", userIds}}) {
        appliesAnswer = false;
    }
};

// Names and pictures of those who have left a trace on the farm on screen: their pets stand there, or they
// have helped. A farm without guests leaves the list as it is.
class CurrentFarmGuestListProxy : public ListProxy<CurrentFarmGuestListProxy, GuestInfo, &GuestInfo::userId> {
public:
    static constexpr ListNotices NOTICES{"CurrentFarmGuestListProxyUpdate",
                                         "CurrentFarmGuestListProxyMUpdateList",
                                         "CurrentFarmGuestListProxyMRemoveList"};

    using ListProxy::ListProxy;

    const GuestInfo* getGuestInfo(const Id& userId) const { return find(userId); }
    // Owners of visiting pets, then helpers of pets, then of fields; each once.
    std::vector<Id> getGuestUserIdList() const;

    // Both ask the server for these guests: `load`, for a new farm, replaces the list; `refresh`, after a
    // help, merges the answer into it.
    void load(std::function<void()> done);
    void refresh();

private:
    void fetch(std::function<void(const std::optional<std::vector<GuestInfo>>&)> done) const;
    void merged(GuestInfo& guest) override;
};

}
