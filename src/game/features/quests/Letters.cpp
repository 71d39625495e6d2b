/*
 * Holds letters back until the player taps their own farm, and keeps on the device which main
 * quest letters are unread. Loading a farm ends the welcome, and a tap restores it with a notice,
 * unless the token of an earlier letter is still held. The unread marks belong to one account at a
 * time.
 */
#include "game/features/quests/Letters.h"

#include "common/records/types/Quest.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/GameJSON.h"
#include "game/lib/NativeNotices.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/QuestTypeInfoProxy.h"

#include <algorithm>

namespace game {

static constexpr const char* FILE_NAME = "letters.dat";

Letters::Letters(Game& game)
    : Module(game)
    , unread_(use<GameJSON>().loadTable<Unread>(FILE_NAME).value_or(Unread())) {
    const auto wait = [this] {
        areWelcome_ = false;
        haveGathered_ = true;
    };
    observe(LoadFriendDataCmd::BEGIN, wait); // a letter that comes during a visit would open at home
    observe(LoadOwnerDataCmd::BEGIN, wait);
    observe(NativeNotices::SELECT_FARM_TILE, [this] { onFarmTap(); });
}

void Letters::onFarmTap() {
    const auto isHeld = [](const auto& letter) { return letter.second.isHeld(); };
    if (areWelcome_ || !use<CurrentFarmInfoProxy>().isMyFarm() || std::ranges::any_of(underWay_, isHeld))
        return;
    areWelcome_ = true;
    send(WELCOME);
}

Token Letters::add(const common::QuestType* quest) {
    // While gathered letters remain, each one ends the welcome, so the next needs a new tap. After
    // noneIsLeft() the welcome lasts.
    if (haveGathered_) areWelcome_ = false;
    if (!quest) return underWay_[{}].take();
    markUnread(*quest);
    return underWay_[quest->id].take();
}

// A craft order may have the same id as a quest.
bool Letters::isMainQuest(const common::QuestType& quest) const {
    // The second test compares addresses, not ids, so callers must pass the stored record itself;
    // a copy would not count as a main quest.
    return quest.type == common::QUEST_TYPE::MAIN &&
           use<QuestTypeInfoProxy>().getQuestInfo(quest.id) == &quest;
}

void Letters::markUnread(const common::QuestType& quest) {
    if (!isMainQuest(quest) || isUnread(quest.id)) return;
    const Id player = use<OwnerInfoProxy>().getUserId();
    // The marks of another account are dropped only when this player gets a first mark. Until then
    // isUnread() ignores them.
    if (unread_.userId != player) unread_ = {player, {}};
    unread_.questTypeIds.push_back(quest.id);
    save();
}

void Letters::markRead(const common::QuestType& quest) {
    if (!isMainQuest(quest) || !isUnread(quest.id)) return;
    std::erase(unread_.questTypeIds, quest.id);
    save();
    // The notice follows the removal, so whoever asks isUnread() in response already gets false.
    send(MainUIMediator::COMMAND_MENU_REFRESH);
}

void Letters::save() const { use<GameJSON>().saveTable(FILE_NAME, unread_); }

bool Letters::isUnread(const Id& questTypeId) const {
    return unread_.userId == use<OwnerInfoProxy>().getUserId() &&
           std::ranges::count(unread_.questTypeIds, questTypeId) > 0;
}

bool Letters::isLost(const Id& questTypeId) const {
    const auto found = underWay_.find(questTypeId);
    // After a restart underWay_ is empty while the saved mark remains, which is how a lost letter
    // is recognised.
    return isUnread(questTypeId) && (found == underWay_.end() || !found->second.isHeld());
}

OwnerQuestInfoProxy::QuestList Letters::readQuests() const {
    auto quests = use<OwnerQuestInfoProxy>().getDoingQuestListByType(common::QUEST_TYPE::MAIN);
    std::erase_if(quests, [this](const auto& quest) { return isUnread(quest.questTypeId); });
    return quests;
}

}
