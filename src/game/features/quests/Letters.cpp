#include "game/features/quests/Letters.h"

#include "common/records/types/Quest.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/GameJSON.h"
#include "game/lib/NativeNotices.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/QuestTypeInfoProxy.h"

#include <algorithm>

namespace game {

namespace {

constexpr const char* FILE_NAME = "letters.dat";

struct UnreadLetters {
    std::vector<Id> questTypeIds;
    template <class R>
    static constexpr common::Member MEMBERS[] = {common::member<&R::questTypeIds>("questTypeIds")};
};

}

Letters::Letters(Game& game)
    : Module(game)
    , unread_(use<GameJSON>().loadTable<UnreadLetters>(FILE_NAME).value_or(UnreadLetters()).questTypeIds) {
    const auto wait = [this] {
        areWelcome_ = false;
        haveGathered_ = true;
    };
    observe(LoadFriendDataCmd::BEGIN, wait); // what comes during a visit would meet them at home
    observe(LoadOwnerDataCmd::BEGIN, wait);
    observe(NativeNotices::SELECT_FARM_TILE, [this] { onFarmTap(); });
}

void Letters::onFarmTap() {
    const auto isTaken = [](const auto& letter) { return letter.second.isTaken(); };
    if (areWelcome_ || !use<CurrentFarmInfoProxy>().isMyFarm() || std::ranges::any_of(underWay_, isTaken))
        return;
    areWelcome_ = true;
    send(WELCOME);
}

Token Letters::add(const common::QuestType* quest) {
    if (haveGathered_) areWelcome_ = false;
    if (!quest) return underWay_[{}].take();
    markUnread(*quest);
    return underWay_[quest->id].take();
}

// The orders have ids of their own.
bool Letters::isMainQuest(const common::QuestType& quest) const {
    return quest.type == common::QUEST_TYPE::MAIN &&
           use<QuestTypeInfoProxy>().getQuestInfo(quest.id) == &quest;
}

void Letters::markUnread(const common::QuestType& quest) {
    if (!isMainQuest(quest) || isUnread(quest.id)) return;
    unread_.push_back(quest.id);
    save();
}

void Letters::markRead(const common::QuestType& quest) {
    if (!isMainQuest(quest) || std::erase(unread_, quest.id) == 0) return;
    save();
    send(MainUIMediator::COMMAND_MENU_REFRESH);
}

void Letters::save() const { use<GameJSON>().saveTable(FILE_NAME, UnreadLetters{unread_}); }

bool Letters::isUnread(const Id& questTypeId) const {
    return std::ranges::find(unread_, questTypeId) != unread_.end();
}

bool Letters::isLost(const Id& questTypeId) const {
    const auto found = underWay_.find(questTypeId);
    return isUnread(questTypeId) && (found == underWay_.end() || !found->second.isTaken());
}

OwnerQuestInfoProxy::QuestList Letters::readQuests() const {
    auto quests = use<OwnerQuestInfoProxy>().getDoingQuestListByType(common::QUEST_TYPE::MAIN);
    std::erase_if(quests, [this](const auto& quest) { return isUnread(quest.questTypeId); });
    return quests;
}

}
