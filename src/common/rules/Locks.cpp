/*
 * Compares the conditions of a lock with a player's progress and collects those that are not met.
 * The progress is read through the Progress interface alone. A failed bound is reported with its
 * value, a failed list with the ids that are missing, and isLock only asks whether anything was
 * reported.
 */
#include "common/rules/Locks.h"

#include "common/records/types/Rows.h"

namespace common {
namespace {

// Reports all failing entries of a list as one condition. An empty list adds nothing and so locks
// nothing.
template <class Entries, class IsMet>
void addUnmet(std::vector<UnmetCondition>& unmet, std::string_view name, const Entries& entries,
              IsMet isMet) {
    std::vector<Id> ids;
    for (const auto& entry : entries) {
        if (isMet(entry)) continue;
        // Quest lists hold bare ids, the other lists rows with an id and a number, so the entry's
        // type picks the branch at compile time.
        if constexpr (std::is_same_v<std::decay_t<decltype(entry)>, Id>)
            ids.push_back(entry);
        else
            ids.push_back(entry.id);
    }
    if (!ids.empty()) unmet.push_back({name, 0, std::move(ids)});
}

}

std::vector<UnmetCondition> unmetConditions(const LockBy& lock, const Progress& player) {
    std::vector<UnmetCondition> unmet;
    using Number = int (Progress::*)() const; // called only where the lock has a bound
    // Bounds are inclusive: a maxLevel of 10 is met at level 10 and fails from 11 on. An unset
    // bound is skipped without querying the player.
    const auto atMost = [&](std::string_view name, const std::optional<int>& bound, Number number) {
        if (bound && (player.*number)() > *bound) unmet.push_back({name, *bound, {}});
    };
    const auto atLeast = [&](std::string_view name, const std::optional<int>& bound, Number number) {
        if (bound && (player.*number)() < *bound) unmet.push_back({name, *bound, {}});
    };
    // The names are string literals, which outlive the string views in the result; a name put
    // together at run time would not.
    atMost("maxLevel", lock.maxLevel, &Progress::level);
    atLeast("minLevel", lock.minLevel, &Progress::level);
    atLeast("sizeMin", lock.sizeMin, &Progress::farmSize);
    atMost("sizeMax", lock.sizeMax, &Progress::farmSize);
    atLeast("petNumMin", lock.petNumMin, &Progress::adultPetNum);
    atMost("petNumMax", lock.petNumMax, &Progress::adultPetNum);
    atLeast("babyPetNumMin", lock.babyPetNumMin, &Progress::babyPetNum);
    atMost("babyPetNumMax", lock.babyPetNumMax, &Progress::babyPetNum);
    atLeast("friendNumMin", lock.friendNumMin, &Progress::friendNum);
    atMost("friendNumMax", lock.friendNumMax, &Progress::friendNum);
    addUnmet(unmet, "questDone", lock.questDone, [&](const Id& id) { return player.isCompleteQuest(id); });
    addUnmet(unmet, "questDoing", lock.questDoing, [&](const Id& id) { return player.isDoingQuest(id); });
    // The result names the breeds of which the player has too few, but not how many are lacking.
    addUnmet(unmet, "petHave", lock.petHave, [&](auto& pet) { return player.petNum(pet.id) >= pet.num; });
    addUnmet(unmet, "itemHave", lock.itemHave,
             [&](auto& item) { return player.itemNum(item.id) >= item.num; });
    addUnmet(unmet, "decoPlaced", lock.decoPlaced,
             [&](auto& deco) { return player.placedDecoNum(deco.id) >= deco.num; });
    addUnmet(unmet, "action", lock.action,
             [&](auto& action) { return player.actionNum(action.id) >= action.num; });
    return unmet;
}

bool isLock(const std::optional<LockBy>& lock, const Progress& player) {
    return lock && !unmetConditions(*lock, player).empty();
}

}
