#pragma once
#include "common/records/Request.h"
#include "server/core/Call.h"

namespace server {

// A request between players, such as a call for help. Its receiver keeps it; its sender can find it, too.
template <> struct Shelf<common::RequestInfo> {
    static constexpr std::string_view KIND = "request";
    static Id key(const common::RequestInfo& request) {
        return request.senderId.text() + ' ' + request.requestType;
    }
    static Id owner(const common::RequestInfo& request) { return request.recverId; }
    static std::string mark(const common::RequestInfo& request) { return request.senderId.text(); }
    static ChangeLists lists(const common::RequestInfo&) { return {"updatedRequests", "removedRequests"}; }
};

// Stores a request, of which receiver, sender and type must be set, and replaces an older one with the same
// three. The receiver learns of it with this answer or their next. Returns it as stored.
common::RequestInfo addRequest(Call& call, common::RequestInfo request);
// Whether the same request is stored and has not expired.
bool hasRequest(Call& call, const common::RequestInfo& request);

// The requests that a user has received.
std::vector<common::RequestInfo> requestsOf(Call& call, const Id& recverId);

// Removes a user's requests of this type, whoever sent them, and returns them.
std::vector<common::RequestInfo> dropRequests(Call& call, const Id& recverId, std::string_view requestType);
void dropRequest(Call& call, const common::RequestInfo& request);

}
