/*
 * Connects the shared lock rules to a player's stored records. The rules ask their questions
 * through the Progress interface, PlayerProgress answers them from the Call it was given, and
 * isLock builds one for a single check. The two shelves give actions and quests the keys by which
 * those lookups find them.
 */
#pragma once
#include "common/records/Action.h"
#include "common/records/Quest.h"
#include "common/records/types/Rows.h"
#include "common/rules/Locks.h"
#include "server/model/Farm.h"

namespace server {

template <> struct Shelf<common::ActionRecord> {
    static constexpr std::string_view KIND = "action";
    static Id key(const common::ActionRecord& action) { return action.actionId; }
    // Names no list for removals, and neither does the quest shelf.
    static ChangeLists lists(const common::ActionRecord&) { return {"updatedActions"}; }
};

template <> struct Shelf<common::QuestRecord> {
    static constexpr std::string_view KIND = "quest";
    static Id key(const common::QuestRecord& quest) { return quest.questTypeId; }
    static ChangeLists lists(const common::QuestRecord&) { return {"updatedQuests"}; }
};

// What lock conditions ask about the player, read from the stored records.
class PlayerProgress : public common::Progress {
public:
    explicit PlayerProgress(Call& call)
        : call_(call) {}

    int level() const override;
    int farmSize() const override;
    int adultPetNum() const override;
    int babyPetNum() const override;
    int friendNum() const override;
    bool isCompleteQuest(const Id& questTypeId) const override;
    bool isDoingQuest(const Id& questTypeId) const override;
    int petNum(const Id& petTypeId) const override;
    std::int64_t itemNum(const Id& itemTypeId) const override;
    int placedDecoNum(const Id& decoTypeId) const override;
    int actionNum(const Id& actionId) const override;

private:
    std::vector<common::PetRecord> pets() const;

    // Held by reference, so the object must not outlive the request it was built for.
    Call& call_;
};

// Whether something is still locked for the player.
inline bool isLock(const std::optional<common::LockBy>& lock, Call& call) {
    // The temporary lives until the check returns, which is long enough for a reference to it.
    return common::isLock(lock, PlayerProgress(call));
}

}
