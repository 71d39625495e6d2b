// Requests between players, and the thanks of NPCs.
#include "server/model/Requests.h"

#include "common/records/types/Farm.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/model/Farm.h"
#include "server/model/Friendship.h"

namespace server {

// How many thieves the player has reported to NPCs on one day. The server can't check these reports: only
// the game knows what happens on an NPC's farm.
struct NpcReports {
    std::string day;
    int num = 0;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::day>("day"), member<&R::num>("num")};
};

template <> struct Shelf<NpcReports> {
    static constexpr std::string_view KIND = "npcReports";
    static Id key(const NpcReports&) { return {}; }
};

namespace {

using namespace common;

// How long an expired request is still shown, so that a friend who comes too late learns of it.
constexpr int LINGERS = 24 * 3600;
constexpr int LONGEST_CALL = 24 * 3600; // for help against a wolf
constexpr int NPC_REPORTS_A_DAY = 10;
constexpr std::size_t LONGEST_TYPE = 64;

// The request that a command names.
RequestInfo requested(const Call& call) {
    return {call.id("recverId"), call.id("senderId"), call.text("requestType"), call.id("senderFarmId")};
}

// A call for help against a wolf, which lasts as long as the wolf stays.
void sendRequest(Call& call) {
    RequestInfo request = requested(call);
    const auto isCalledAgainst = [&](const MonsterType& wolf) {
        return request.requestType == RequestType::monster(wolf.id);
    };
    if (std::ranges::none_of(call.data.monsterTypeList, isCalledAgainst))
        throw Refusal{ARGUMENT, "no such wolf"};
    if (!areFriends(call, call.player, request.recverId)) throw Refusal{NO_LONGER_FRIENDS};
    if (hasRequest(call, request)) throw Refusal{ALREADY_HAVE_SAME_REQUEST};
    request.senderFarmId = FARM_ID;
    request.expiration = std::clamp(call.number("expiration"), 0, LONGEST_CALL);
    call.answer.add("updatedSendRequests", addRequest(call, request));
}

// An NPC's thanks for the report of a thief; the player claims the reward at home.
void sendRequestFromNpcFarm(Call& call) {
    const RequestInfo request = requested(call);
    if (!call.data.npcFarmList.find(request.senderId) || !request.requestType.starts_with("result_report") ||
        request.requestType.size() > LONGEST_TYPE)
        throw Refusal{ARGUMENT, "no thanks of an NPC"};
    auto reports = call.storage.find<NpcReports>(call.player).value_or(NpcReports());
    if (reports.day != dayText(call.now())) reports = {dayText(call.now())};
    if (hasRequest(call, request) || ++reports.num > NPC_REPORTS_A_DAY)
        throw Refusal{ALREADY_HAVE_SAME_REQUEST};
    call.storage.save(call.player, reports);
    addRequest(call, request);
}

void removeRequest(Call& call) {
    const auto request =
        call.storage.find<RequestInfo>(call.player, Shelf<RequestInfo>::key(requested(call)));
    if (!request) throw Refusal{CANNOT_FIND_REQUEST};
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

// "requests": [{"senderId": 501, "requestType": "help_1_0"}]: those that the player has received.
struct RequestPlan {
    std::vector<RequestInfo> requests;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::requests>("requests")};
};

void prepare(Call& call, const RequestPlan& plan) {
    for (RequestInfo request : plan.requests) {
        request.recverId = call.player;
        addRequest(call, request);
    }
}

constexpr Endpoint ENDPOINTS[] = {
    {"sendRequest.php", sendRequest, "senderId"},
    {"sendRequestFromNpcFarm.php", sendRequestFromNpcFarm, "recverId"},
    {"removeRequest.php", removeRequest, "recverId"},
};

}

extern const Feature REQUESTS{.endpoints = ENDPOINTS,
                              .addToLogin = addToLogin,
                              .addToVisit = addToVisit,
                              .plan = planPart<RequestPlan, prepare>()};

}
