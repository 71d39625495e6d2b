#pragma once
#include "common/records/Pet.h"
#include "common/records/Request.h"
#include "game/model/ListProxy.h"

namespace game {

using common::RequestInfo;

// The requests of an answer, with their senders' picture addresses decrypted.
std::vector<RequestInfo> decrypted(std::vector<RequestInfo> requests, const Game& game);

template <class Self> class RequestListProxy : public ListProxy<Self, RequestInfo, common::requestKey> {
    using List = ListProxy<Self, RequestInfo, common::requestKey>;

public:
    using List::List;

    const std::list<RequestInfo>& getInfoList() const { return this->getList(); }
    // Whether anybody has sent that user a request of this type.
    bool hasRequest(const Id& recverId, std::string_view requestType) const {
        return std::ranges::any_of(getInfoList(), [&](const RequestInfo& request) {
            return request.recverId == recverId && request.requestType == requestType;
        });
    }

protected:
    void replaceFrom(DispatchResponseCmd::About about, std::string_view member) {
        this->on(about, member, [this](const auto& all) { this->update(decrypted(all, this->game())); });
    }
    void mergeFrom(std::string_view member, typename List::Belongs belongs = {}) {
        const auto merge = [this](const auto& changed) {
            this->updateList(decrypted(changed, this->game()));
        };
        this->on(DispatchResponseCmd::CHANGES, member, merge, belongs);
    }
};

// The requests that the player has received. Of the three lists, only this one counts their age.
class OwnerRequestListProxy : public RequestListProxy<OwnerRequestListProxy> {
public:
    static constexpr ListNotices NOTICES{"OwnerRequestListProxyUpdate", "OwnerRequestListProxyUpdateList",
                                         "OwnerRequestListProxyRemoveList"};

    explicit OwnerRequestListProxy(Game& game);

    // Who has reported a pet of this pet's owner.
    std::optional<Id> getVuverirozuvUserId(const common::PetRecord& pet) const;
};

// The requests that the player has sent.
class OwnerSendRequestListProxy : public RequestListProxy<OwnerSendRequestListProxy> {
public:
    static constexpr ListNotices NOTICES{"OwnerSendRequestListProxyUpdate",
                                         "OwnerSendRequestListProxyUpdateList",
                                         "OwnerSendRequestListProxyRemoveList"};

    explicit OwnerSendRequestListProxy(Game& game);
};

// The requests that the owner of the farm on screen has received, and all that answers brought since it
// loaded.
class CurrentUserRequestListProxy : public RequestListProxy<CurrentUserRequestListProxy> {
public:
    static constexpr ListNotices NOTICES{"CurrentUserRequestListProxyUpdate",
                                         "CurrentUserRequestListProxyUpdateList",
                                         "CurrentUserRequestListProxyRemoveList"};

    explicit CurrentUserRequestListProxy(Game& game);
};

}
