#pragma once
#include "common/Hold.h"
#include "common/Id.h"
#include "common/Record.h"
#include "game/model/player/OwnerQuestInfoProxy.h"

#include <map>
#include <vector>

namespace game {

// Whoever comes home gets to their work first: letters that can wait aren't sent until they have tapped their
// farm. What has gathered meanwhile comes one by one, with such a tap after each; what is new, at once.
class Letters : public Module {
public:
    static constexpr Notice<> WELCOME{"Letters/welcome"};

    explicit Letters(Game& game);
    bool areWelcome() const { return areWelcome_; }
    void noneIsLeft() { haveGathered_ = false; }

    // The token lives while the letter is on its way, waits, or the scene before it plays. That of the craft
    // orders has no quest.
    [[nodiscard]] Token add(const common::QuestType* quest = nullptr);
    // A running quest has its letter to be read, a finished one the thanks.
    void markUnread(const common::QuestType& quest);
    void markRead(const common::QuestType& quest);
    bool isUnread(const common::Id& questTypeId) const;
    // The game ended before it was read: it is to be sent again.
    bool isLost(const common::Id& questTypeId) const;
    OwnerQuestInfoProxy::QuestList readQuests() const; // the running ones that the player knows of

private:
    struct Unread {
        common::Id userId; // another account may have played on this device before
        std::vector<common::Id> questTypeIds;
        template <class R>
        static constexpr common::Member MEMBERS[] = {common::member<&R::userId>("userId"),
                                                     common::member<&R::questTypeIds>("questTypeIds")};
    };

    void onFarmTap();
    bool isMainQuest(const common::QuestType& quest) const;
    void save() const;

    std::map<common::Id, common::Hold> underWay_;
    Unread unread_; // main quests; saved on the device
    bool areWelcome_ = false, haveGathered_ = true;
};

}
