// Quests and achievements.
#include "server/core/Feature.h"
#include "server/model/PlayerProgress.h"

namespace server {
namespace {

using namespace common;

void addToLogin(Call& call) {
    call.answer.set("ownerQuests", std::vector<QuestRecord>()); // also when empty: it resets the game's list
    for (const QuestRecord& quest : call.storage.all<QuestRecord>(call.player))
        call.answer.add(quest.state == QuestState::DOING ? "ownerQuests" : "completedQuests", quest);
}

struct QuestPlan {
    std::vector<Id> questsDone;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::questsDone>("questsDone")};
};

void prepare(Call& call, const QuestPlan& plan) {
    for (const Id& id : plan.questsDone) {
        if (!call.data.questTypeList.find(id))
            throw std::invalid_argument("plan: there is no quest " + id.text());
        call.save(QuestRecord{id, call.player, QuestState::COMPLETE, "", dateText(call.now())});
    }
}

}

extern const Feature QUESTS{.addToLogin = addToLogin, .plan = planPart<QuestPlan, prepare>()};

}
