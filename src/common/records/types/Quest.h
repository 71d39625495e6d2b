/*
 * Describes quests, achievements and craft orders with one struct, which type tells apart. Each
 * holds its goals and its rewards, and both are built on PriceRow: in a reward it is an amount to
 * give, in a goal a number to reach.
 */
#pragma once
#include "common/records/types/Rows.h"

namespace common {

struct QuestGoal {
    Id id;
    std::string name, hint;
    // PriceRow starts as Attr::ITEM, which would make a goal without a kind count items; with
    // UNKNOWN it counts nothing.
    PriceRow requirements{.attr = Attr::UNKNOWN}; // what it counts, and up to which number
    int passPrice = 0;                            // candies; 0: cannot be bought
    // Named "goto" in the data, which is a C++ keyword.
    std::string gotoLink;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::name>("name"),
        member<&R::hint>("hint"),
        member<&R::requirements>("requirements"),
        member<&R::passPrice>("passPrice"),
        member<&R::gotoLink>("goto"),
    };
};

enum class QUEST_TYPE { OTHER, DAILY, MAIN, TUTORIAL, ACHIEVEMENT };
// Same order as the enumerators; the data's word for ACHIEVEMENT is "Scene".
inline constexpr std::string_view QUEST_TYPE_NAMES[] = {"", "daily", "main", "tutorial", "Scene"};
constexpr std::span<const std::string_view> namesOf(QUEST_TYPE) { return QUEST_TYPE_NAMES; }

// A quest, an achievement or a craft order.
struct QuestType {
    Id id;
    QUEST_TYPE type = QUEST_TYPE::OTHER;
    std::string title, askText, completeText;
    std::string npcId, soundFx, askScene, completeScene;
    std::optional<std::string> completeThumb;
    bool opened = false; // it can be given
    // Both flags are bound to the data's "opened" and differ only in their defaults: true sets
    // both, false clears both, and without the entry listed stays true while opened stays false.
    bool listed = true;  // it shows in lists: false only where the data says that it is not opened
    std::optional<LockBy> lockBy;
    std::string createInUIState;
    std::optional<Id> precede;
    int rank = 0;
    std::vector<QuestGoal> goals;
    std::vector<PriceRow> rewards;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),
        member<&R::type>("type"),
        member<&R::title>("title"),
        member<&R::askText>("askText"),
        member<&R::completeText>("completeText"),
        member<&R::npcId>("npcId"),
        member<&R::soundFx>("soundFx"),
        member<&R::askScene>("askScene"),
        member<&R::completeScene>("completeScene"),
        member<&R::completeThumb>("completeThumb"),
        member<&R::listed>("opened"),
        member<&R::opened>("opened"),
        member<&R::lockBy>("lockBy"),
        member<&R::createInUIState>("createInUIState"),
        member<&R::precede>("precede"),
        member<&R::rank>("rank"),
        member<&R::goals>("goals"),
        member<&R::rewards>("rewards"),
    };
};

}
