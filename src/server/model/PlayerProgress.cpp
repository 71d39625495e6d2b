/*
 * Answers questions about a player's progress from storage each time, without caching, so a change
 * is seen by the next call. The pet counts share pets(), which narrows the stored sheep to those
 * out on the farm. Quests and actions are looked up by the player and their own id.
 */
#include "server/model/PlayerProgress.h"

#include "common/records/types/Pet.h"
#include "server/model/Friendship.h"

namespace server {

using namespace common;

int PlayerProgress::level() const { return call_.user(call_.player).level; }

int PlayerProgress::farmSize() const {
    // A player without a farm record gets the size of a default one.
    return call_.storage.find<FarmRecord>(call_.player).value_or(FarmRecord()).farmSize;
}

std::vector<PetRecord> PlayerProgress::pets() const {
    auto pets = call_.storage.all<PetRecord>(call_.player);
    // Leaves out sheep in the stock and those living in a building, whose sheepartId is the
    // building's decoId.
    std::erase_if(pets, [](const PetRecord& pet) { return pet.inInventory || pet.sheepartId != 0; });
    return pets;
}

int PlayerProgress::babyPetNum() const {
    return static_cast<int>(std::ranges::count_if(pets(), [&](const PetRecord& pet) {
        const PetType* type = call_.data.typeOf(pet);
        return type && isBaby(pet, *type);
    }));
}

// A sheep whose breed is unknown isn't counted as a baby, so it counts as an adult here: 5 sheep
// with 2 known babies give 3.
int PlayerProgress::adultPetNum() const { return static_cast<int>(pets().size()) - babyPetNum(); }

int PlayerProgress::friendNum() const { return static_cast<int>(friendsOf(call_, call_.player).size()); }

bool PlayerProgress::isCompleteQuest(const Id& questTypeId) const {
    const auto quest = call_.storage.find<QuestRecord>(call_.player, questTypeId);
    // A quest without a record is neither complete nor being done.
    return quest && quest->state == QuestState::COMPLETE;
}

bool PlayerProgress::isDoingQuest(const Id& questTypeId) const {
    const auto quest = call_.storage.find<QuestRecord>(call_.player, questTypeId);
    return quest && quest->state == QuestState::DOING;
}

int PlayerProgress::petNum(const Id& petTypeId) const {
    return static_cast<int>(std::ranges::count(pets(), petTypeId, &PetRecord::petTypeId));
}

std::int64_t PlayerProgress::itemNum(const Id& itemTypeId) const { return call_.items.num(itemTypeId); }

int PlayerProgress::placedDecoNum(const Id& decoTypeId) const {
    const auto decos = call_.storage.all<DecoRecord>(call_.player);
    return static_cast<int>(std::ranges::count(decos, decoTypeId, &DecoRecord::decoTypeId));
}

int PlayerProgress::actionNum(const Id& actionId) const {
    return call_.storage.find<ActionRecord>(call_.player, actionId).value_or(ActionRecord()).num;
}

}
