// Hands a game what other players have changed (model/Outbox.h), and notes which farm it looks at.
#include "common/records/types/Deco.h"
#include "server/core/Feature.h"
#include "server/model/Farm.h"
#include "server/model/Outbox.h"

namespace server {
namespace {

bool isAway(const auto&) { return false; } // only pets leave their farm

template <class Record> void showGuests(Call& call, const std::vector<Id>& guests) {
    const ChangeLists lists = Shelf<Record>::lists(Record());
    for (const char* list : {lists.updated, lists.removed})
        for (const Record& record : call.answer.list<Record>(list))
            for (const Id& guest : guests)
                if (record.userId == call.player && !isAway(record)) notify(call, guest, record);
}

// The player's visitors see what the player does on the farm.
void showGuests(Call& call) {
    const std::vector<Id> guests = visitorsOf(call, call.player);
    if (guests.empty()) return;
    showGuests<common::FieldRecord>(call, guests);
    showGuests<common::DecoRecord>(call, guests);
    showGuests<common::PetRecord>(call, guests);
}

void afterRequest(Call& call, std::string_view endpoint) {
    if (call.player == 0) return;
    if (endpoint == "getOwnerData.php") {
        noteLogin(call);
        return clearOutbox(call);
    }
    // This request is answered with the whole farm, changed or not, and the game applies the answer when no
    // scene is in the way: so the news goes into the answer proper.
    if (endpoint == "checkCurrentFarmFriendAction.php") return deliverOutbox(call);
    showGuests(call);
    if (endpoint == "npcFarmVisit.php") return noteVisit(call, 0);
    if (!findEndpoint(endpoint)->needsLoginKey) return; // the video service, or a game that is about to load
    // Otherwise the news goes beside the answer proper, of which the game may read only single members.
    Call news(call.world, {});
    news.setPlayer(call.player);
    deliverOutbox(news);
    if (!news.answer.empty()) call.answer.set("reloadInfo", news.answer);
}

void addToVisit(Call& call, const Id& owner) { noteVisit(call, owner); }

}

// A refusal brings the news too: whoever asks for what can't be done mostly hasn't heard yet what somebody
// else did.
extern const Feature NEWS{
    .addToVisit = addToVisit, .afterRequest = afterRequest, .afterRefusal = deliverOutbox};

}
