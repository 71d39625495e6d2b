/*
 * Hands the members of an answer to the functions registered for them, in the order of a table
 * instead of the response. Registration turns a member's name into its row, and load walks the
 * rows of the same table, so both sides meet at the pair of table and row. apply decides for one
 * row whether the part is present and recent enough, then calls its takers. For changes, run also
 * schedules the notices that let goals be checked.
 */
#include "game/lib/DispatchResponseCmd.h"

#include <stdexcept>

namespace game {

namespace {

constexpr float UNTIL_GOALS_ARE_CHECKED = 0.5f;

// Bit flags, which a row may combine.
enum Form {
    NON_EMPTY = 1, // an empty list is skipped
    WHOLE = 2,     // the list replaces the one that the player has
};

struct Row {
    const char* member;
    int form = 0;
};

// What is new, what is gone, and last the inventory slots that hold it all.
constexpr Row CHANGE_ROWS[] = {
    {"friendScoreList"},
    {"user"},
    {"isAlreadyChargedUser"},
    {"updatedItems", NON_EMPTY},
    {"updatedChargeBonus"},
    {"weeklyFriendScore"},
    {"updatedPresentAp"},
    {"updatedDecos", NON_EMPTY},
    {"updatedFields", NON_EMPTY},
    {"updatedPets", NON_EMPTY},
    {"updateCharmbattlePet", NON_EMPTY},
    {"updatedCraftSlots"},
    {"updatedCraftSlotData"},
    {"updatedfriendAp"}, // only from checkCurrentFarmFriendAction.php
    {"updatedFriendAp"},
    {"updatedActions"},
    {"removedActions"},
    {"updatedQuests"},
    {"updatedCraftQuests"},
    {"updatedMonsters"},
    {"updatedStockPets"},
    {"updatedSheepartPets"},
    {"updatedPetCollection"},
    {"updatedRequests", NON_EMPTY},
    {"updatedSendRequests"},
    {"updatedSocialFriends"},

    {"removedItems", NON_EMPTY},
    {"removedDecos", NON_EMPTY},
    {"removedFields", NON_EMPTY},
    {"removedPets", NON_EMPTY},
    {"removedCurrentPets", NON_EMPTY},
    {"removedMonsters"},
    {"removedCraftSlots"},
    {"removedCraftSlotData"},
    {"removedPostboxes", NON_EMPTY},
    {"updatedPostboxes", NON_EMPTY | WHOLE},
    {"removedStockPets"},
    {"removedSheepartPets", NON_EMPTY},
    {"removedSocialFriends"},
    {"removedRequests", NON_EMPTY},

    {"removedInventories", NON_EMPTY},
    {"updatedInventories", NON_EMPTY},
    {"removedTempInvens", NON_EMPTY},
    {"updatedTempInvens", NON_EMPTY},
};

// No row has a form here, so an empty list reaches its takers too, where many rows of CHANGE_ROWS
// would skip it.
constexpr Row LOGIN_ROWS[] = {
    {"user"},
    {"isAlreadyChargedUser"},
    {"farmList"},
    {"weeklyFriendScore"},
    {"updatedActions"},
    {"updatedFarms"},
    {"updatedItems"},
    {"updatedInventories"},
    {"updatedTempInvens"},
    {"updatedChargeBonus"},
    {"ownerQuests"},
    {"completedQuests"},
    {"updatedCraftQuests"},
    {"craftQuestCondition"},
    {"updatedPetCollection"},
    {"updatedSocialFriends"},
    {"updatedCraftSlots"},
    {"updatedCraftSlotData"},
    {"updatedFields"},
    {"updatedDecos"},
    {"ownerPets"},
    {"cityPets"},
    {"ownerStockPets"},
    {"sheepartPets"},
    {"updatedMonsters"},
    {"updatedTradingPetList"},
    {"updatedCharmBattlePets"},
    {"updatedRequests"},
    {"updatedSendRequests"},
    {"updatedPostboxes"},
    {"serverTime"},
};

constexpr Row VISIT_ROWS[] = {
    {"user"},         {"weeklyFriendScore"}, {"updatedPresentAp"}, {"farmList"},
    {"updatedFarms"}, {"updatedfriendAp"},   {"updatedFields"},    {"updatedDecos"},
    {"updatedPets"},  {"updatedRequests"},   {"updatedMonsters"},
};

// Indexed by About, so the tables must stand in the order of that enum.
constexpr std::span<const Row> ROWS[] = {CHANGE_ROWS, LOGIN_ROWS, VISIT_ROWS};

// The same member has a different row in each table: "user" is 1 in CHANGE_ROWS and 0 in
// LOGIN_ROWS. An unknown name throws, so a misspelt registration shows up at once instead of never
// being called.
std::size_t rowOf(DispatchResponseCmd::About about, std::string_view member) {
    const auto rows = ROWS[about];
    const auto found = std::ranges::find(rows, member, &Row::member);
    if (found == rows.end()) throw std::logic_error("no such answer has a member " + std::string(member));
    return static_cast<std::size_t>(found - rows.begin());
}

}

void DispatchResponseCmd::on(About about, std::string_view member, Take take) {
    // A member may have several takers, which run in the order of their registration.
    takers_[{about, rowOf(about, member)}].push_back(std::move(take));
}

void DispatchResponseCmd::run(const Answer& changes, const std::weak_ptr<engine::Node>& node) {
    if (!changes) return;
    // Set before load, so that takers can read it while they run. It stays until the next run or
    // applyMember; calling load directly leaves it as it was.
    itemGenerateNode_ = node;
    load(CHANGES, changes);
    game().after(UNTIL_GOALS_ARE_CHECKED, [this, changes] {
        send(DISPATCHED, changes);
        send(CHECK_LEVEL_UP);
    });
}

void DispatchResponseCmd::load(About about, const Answer& answer) {
    if (about == LOGIN) newest_.reset(answer);
    // Earlier answers tell what is left to do on the last farm.
    if (about == VISIT)
        for (const char* member : {"updatedPresentAp", "updatedfriendAp", "updatedFriendAp"})
            newest_.accept(member, answer);
    // Rows of a login or a visit skip the check for outdated answers in apply.
    for (std::size_t row = 0; row < ROWS[about].size(); ++row) apply(about, row, answer);
}

void DispatchResponseCmd::applyMember(const Answer& changes, std::string_view member) {
    // Forgets the node of an earlier run, from which the takers would otherwise let items fly.
    itemGenerateNode_.reset();
    apply(CHANGES, rowOf(CHANGES, member), changes);
}

void DispatchResponseCmd::apply(About about, std::size_t row, const Answer& answer) {
    const auto& [member, form] = ROWS[about][row];
    const Answer part = answer[member];
    // records() gives nothing for a value that isn't a list, so a NON_EMPTY row skips such a value
    // as well.
    if (!part || (form & NON_EMPTY && part.records().empty())) return;
    // A list that brings only changes is always passed on: its proxy drops the outdated records one by one.
    const bool replacesAll = !part.isList() || form & WHOLE;
    // "user" is no list and "updatedPostboxes" is WHOLE, so both are checked. "updatedItems" is a
    // list of changes and passes without accept being called.
    if (about == CHANGES && replacesAll && !newest_.accept(member, part)) return;
    // APPLIED follows even when nobody has registered for the member. A taker must not register
    // another for the same row, as that would change the vector during this loop.
    for (const Take& take : takers_[{about, row}]) take(part);
    send(APPLIED);
}

}
