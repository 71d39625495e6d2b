// Requests between players.
#include "server/model/Requests.h"
#include "server/core/Feature.h"

namespace server {
namespace {

using namespace common;

// So long after its time a request is still shown: a friend who comes too late learns of it.
constexpr int LINGERS = 24 * 3600;

// The request that a command names.
RequestInfo requested(const Call& call) {
    return {call.id("recverId"), call.id("senderId"), call.text("requestType"), call.id("senderFarmId")};
}

void removeRequest(Call& call) {
    const auto request =
        call.storage.find<RequestInfo>(call.player, Shelf<RequestInfo>::key(requested(call)));
    if (!request) throw Refusal{"cannot find request"};
    dropRequest(call, *request);
}

std::vector<RequestInfo> withoutStale(Call& call, std::vector<RequestInfo> requests) {
    std::erase_if(requests, [&](const RequestInfo& request) {
        const bool isStale = request.expiration >= 0 && request.passCreatedAt - LINGERS > request.expiration;
        if (isStale) call.storage.remove(request.recverId, request);
        return isStale;
    });
    return requests;
}

void addToVisit(Call& call, const Id& owner) {
    call.answer.set("updatedRequests", withoutStale(call, requestsOf(call, owner)));
}

void addToLogin(Call& call) {
    addToVisit(call, call.player);
    call.answer.set("updatedSendRequests",
                    withoutStale(call, call.storage.marked<RequestInfo>(call.player.text())));
}

constexpr Endpoint ENDPOINTS[] = {
    {"removeRequest.php", removeRequest, "recverId"},
};

}

extern const Feature REQUESTS{.endpoints = ENDPOINTS, .addToLogin = addToLogin, .addToVisit = addToVisit};

}
