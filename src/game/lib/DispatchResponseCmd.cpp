#include "game/lib/DispatchResponseCmd.h"

#include <stdexcept>

namespace game {

namespace {

constexpr float UNTIL_GOALS_ARE_CHECKED = 0.5f;

// In dispatch order: user and farm, then additions, removals, and last the inventory slots.
constexpr const char* MEMBERS[] = {
    "friendScoreList",
    "user",
    "isAlreadyChargedUser",
    "farmList",
    "updatedFarms",
    "weeklyFriendScore",
    "updatedPresentAp",
    "updatedItems",
    "updatedChargeBonus",
    "updatedDecos",
    "updatedFields",
    "ownerPets",
    "cityPets",
    "updatedPets",
    "updateCharmbattlePet",
    "updatedCraftSlots",
    "updatedCraftSlotData",
    "updatedFriendAp",
    "updatedfriendAp",
    "updatedActions",
    "removedActions",
    "ownerQuests",
    "completedQuests",
    "updatedQuests",
    "updatedCraftQuests",
    "craftQuestCondition",
    "updatedMonsters",
    "ownerStockPets",
    "updatedStockPets",
    "sheepartPets",
    "updatedSheepartPets",
    "updatedPetCollection",
    "updatedTradingPetList",
    "updatedCharmBattlePets",
    "updatedRequests",
    "updatedSendRequests",
    "updatedSocialFriends",
    "removedItems",
    "removedDecos",
    "removedFields",
    "removedPets",
    "removedCurrentPets",
    "removedMonsters",
    "removedCraftSlots",
    "removedCraftSlotData",
    "removedPostboxes",
    "updatedPostboxes",
    "removedStockPets",
    "removedSheepartPets",
    "removedSocialFriends",
    "removedRequests",
    "removedInventories",
    "updatedInventories",
    "removedTempInvens",
    "updatedTempInvens",
    "serverTime",
};

}

void DispatchResponseCmd::on(About about, std::string_view member, Take take) {
    const auto found = std::find(std::begin(MEMBERS), std::end(MEMBERS), member);
    if (found == std::end(MEMBERS)) throw std::logic_error("no answer has a member " + std::string(member));
    takers_[{about, found - std::begin(MEMBERS)}].push_back(std::move(take));
}

void DispatchResponseCmd::run(const Answer& changes, const std::weak_ptr<engine::Node>& node) {
    itemGenerateNode_ = node;
    load(CHANGES, changes);
    game().after(UNTIL_GOALS_ARE_CHECKED, [this, changes] { send(DISPATCHED, changes); });
}

void DispatchResponseCmd::load(About about, const Answer& answer) const {
    for (const auto& [key, takers] : takers_) {
        if (key.first != about) continue;
        const Answer part = answer[MEMBERS[key.second]];
        if (!part || (about == CHANGES && part.empty())) continue;
        for (const Take& take : takers) take(part);
    }
}

}
