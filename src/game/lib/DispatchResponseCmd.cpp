#include "game/lib/DispatchResponseCmd.h"

#include <stdexcept>

namespace game {

namespace {

constexpr float UNTIL_GOALS_ARE_CHECKED = 0.5f;

struct Row {
    const char* member;
    bool skipsEmpty = false;
};
constexpr bool NON_EMPTY = true;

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
    {"updatedPostboxes", NON_EMPTY},
    {"removedStockPets"},
    {"removedSheepartPets", NON_EMPTY},
    {"removedSocialFriends"},
    {"removedRequests", NON_EMPTY},

    {"removedInventories", NON_EMPTY},
    {"updatedInventories", NON_EMPTY},
    {"removedTempInvens", NON_EMPTY},
    {"updatedTempInvens", NON_EMPTY},
};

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

constexpr std::span<const Row> ROWS[] = {CHANGE_ROWS, LOGIN_ROWS, VISIT_ROWS};

}

void DispatchResponseCmd::on(About about, std::string_view member, Take take) {
    const auto rows = ROWS[about];
    const auto found = std::ranges::find(rows, member, &Row::member);
    if (found == rows.end()) throw std::logic_error("no such answer has a member " + std::string(member));
    takers_[{about, found - rows.begin()}].push_back(std::move(take));
}

void DispatchResponseCmd::run(const Answer& changes, const std::weak_ptr<engine::Node>& node) {
    if (!changes) return;
    itemGenerateNode_ = node;
    load(CHANGES, changes);
    game().after(UNTIL_GOALS_ARE_CHECKED, [this, changes] {
        send(DISPATCHED, changes);
        send(CHECK_LEVEL_UP);
    });
}

void DispatchResponseCmd::load(About about, const Answer& answer) {
    if (about == LOGIN) newest_.reset(answer);
    for (const auto& [key, takers] : takers_) {
        if (key.first != about) continue;
        const Row& row = ROWS[about][key.second];
        const Answer part = answer[row.member];
        if (!part || (row.skipsEmpty && part.records().empty())) continue;
        // The lists judge each of their records by themselves.
        if (about == CHANGES && !part.isList() && !newest_.accept(row.member, part)) continue;
        for (const Take& take : takers) take(part);
    }
}

}
