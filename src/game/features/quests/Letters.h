#pragma once
#include "common/Hold.h"
#include "common/Id.h"
#include "common/Record.h"
#include "game/model/player/OwnerQuestInfoProxy.h"

#include <map>
#include <vector>

namespace game {

// Decides when the letters of new quests and craft orders come. After a login or a visit the player gets to
// their work first: no letter comes until they have tapped their farm, unless they have no quest at all.
// Letters that have gathered by then come one by one, each after another such tap. Later ones come at once.
class Letters : public Module {
public:
    static constexpr Notice<> WELCOME{"Letters/welcome"};

    explicit Letters(Game& game);
    bool areWelcome() const { return areWelcome_; }
    void noneIsLeft() { haveGathered_ = false; }

    // Registers the letter of a quest or, without a quest, that of new craft orders. The token is to live
    // while the letter is on its way, waits, or the scene before it plays.
    [[nodiscard]] Token add(const common::QuestType* quest = nullptr);
    // Marks the letter of a running quest, or the thanks for a finished one.
    void markUnread(const common::QuestType& quest);
    void markRead(const common::QuestType& quest);
    bool isUnread(const common::Id& questTypeId) const;
    // Whether the game ended before the letter was read, so that it must come again.
    bool isLost(const common::Id& questTypeId) const;
    OwnerQuestInfoProxy::QuestList readQuests() const; // running quests whose letter has been read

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
