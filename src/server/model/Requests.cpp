/*
 * Keeps requests between players with their receiver and tells that receiver of each change.
 * Adding stores the request before notifying, and dropping removes it first.
 */
#include "server/model/Requests.h"

#include "server/model/Outbox.h"

namespace server {

using common::RequestInfo;

RequestInfo addRequest(Call& call, RequestInfo request) {
    const auto sender = call.storage.find<common::UserRecord>(request.senderId); // NPCs have no record
    request.senderThumbnail = call.world.fieldCipher.encrypt(sender ? sender->thumbnailURL : "");
    request.createdAt = common::dateText(call.now());
    request.passCreatedAt = 0;
    // The player's own request goes through call.save, as notify below passes over the player who
    // makes the call.
    if (request.recverId == call.player)
        call.save(request);
    else
        call.storage.save(request.recverId, request);
    notify(call, request.recverId, request);
    return request;
}

bool hasRequest(Call& call, const RequestInfo& request) {
    const auto stored = call.storage.find<RequestInfo>(request.recverId, Shelf<RequestInfo>::key(request));
    // A negative expiration means that the request doesn't expire. Otherwise it holds up to and
    // including the limit: 10 passed of 10 is still valid.
    return stored && (stored->expiration < 0 || stored->passCreatedAt <= stored->expiration);
}

std::vector<RequestInfo> requestsOf(Call& call, const Id& recverId) {
    return call.storage.all<RequestInfo>(recverId);
}

std::vector<RequestInfo> dropRequests(Call& call, const Id& recverId, std::string_view requestType) {
    std::vector<RequestInfo> dropped = requestsOf(call, recverId);
    std::erase_if(dropped, [&](const RequestInfo& request) { return request.requestType != requestType; });
    for (const RequestInfo& request : dropped) dropRequest(call, request);
    return dropped;
}

void dropRequest(Call& call, const RequestInfo& request) {
    call.remove(request);
    // When the entry is delivered, the record is no longer found, so the receiver's game gets it
    // as removed. A newer request stored under the same key by then is sent as updated instead.
    notify(call, request.recverId, request);
}

}
