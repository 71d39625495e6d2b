/*
 * Connects three request lists to the members of server answers. A login replaces each list, later
 * changes are merged in, and the senders' pictures are decrypted before anything is stored.
 */
#include "game/model/friends/RequestLists.h"

#include "common/records/Pet.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

namespace game {

std::vector<RequestInfo> decrypted(std::vector<RequestInfo> requests, const Game& game) {
    for (RequestInfo& request : requests)
        request.senderThumbnail = game.app().aesCrypt().decrypt(request.senderThumbnail);
    return requests;
}

OwnerRequestListProxy::OwnerRequestListProxy(Game& game)
    : RequestListProxy(game) {
    // CurrentUserRequestListProxy reads the same members, so changes may hold requests to somebody
    // else. The receiver tells which are the player's.
    const auto isMine = [this](const RequestInfo& request) {
        return request.recverId == use<OwnerInfoProxy>()->userId;
    };
    replaceFrom(DispatchResponseCmd::LOGIN, "updatedRequests");
    mergeFrom("updatedRequests", isMine);
    removeListFrom("removedRequests", isMine);
    observe(GameTimer::PROXY_TIMER, [this] { advanceTime(); });
}

// Looks for the pieces "report" and the pet owner's id; the pet's own id isn't compared. The first
// match wins, and requests with fewer than two pieces are passed over.
std::optional<Id> OwnerRequestListProxy::getVuverirozuvUserId(const common::PetRecord& pet) const {
    for (const RequestInfo& request : getInfoList()) {
        const auto pieces = request.pieces();
        if (pieces.size() >= 2 && pieces[0] == "report" && pet.userId == pieces[1]) return request.senderId;
    }
    return std::nullopt;
}

OwnerSendRequestListProxy::OwnerSendRequestListProxy(Game& game)
    : RequestListProxy(game) {
    replaceFrom(DispatchResponseCmd::LOGIN, "updatedSendRequests");
    mergeFrom("updatedSendRequests");
}

CurrentUserRequestListProxy::CurrentUserRequestListProxy(Game& game)
    : RequestListProxy(game) {
    replaceFrom(DispatchResponseCmd::LOGIN, "updatedRequests");
    // A visit replaces the list, so the requests of the farm left behind don't linger.
    replaceFrom(DispatchResponseCmd::VISIT, "updatedRequests");
    mergeFrom("updatedRequests");
    removeListFrom("removedRequests");
}

}
