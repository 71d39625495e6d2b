/*
 * Keeps the battle team as an ordered list of pet ids, in which the position plus one is the slot
 * number. Login data and saved lists replace the team, setBattlePet() edits it locally, and a pet
 * that moves into a building is dropped. The list has no gaps, so a removal moves later pets up a
 * slot. Pet records are looked up on demand, so an id in the team may have none.
 */
#include "game/model/player/CharmBattlePetInfoListProxy.h"

#include "common/rules/Battle.h"
#include "common/splitIds.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/model/pets/PetLists.h"

namespace game {

CharmBattlePetInfoListProxy::CharmBattlePetInfoListProxy(Game& game)
    : Module(game) {
    use<DispatchResponseCmd>().on(
        DispatchResponseCmd::LOGIN, "updatedCharmBattlePets",
        [this](const Answer& info) { update(info.as<common::OwnerCharmBattleInfo>()); });
    // A pet that moves into a building doesn't fight; the server leaves it out too.
    use<DispatchResponseCmd>().on(DispatchResponseCmd::CHANGES, "updatedSheepartPets",
                                  [this](const Answer& pets) {
                                      for (const PetRecord& tenant : pets.as<std::vector<PetRecord>>())
                                          if (std::erase(team_, tenant.petId) > 0) isFirstSelection_ = true;
                                  });
}

void CharmBattlePetInfoListProxy::update(const common::OwnerCharmBattleInfo& info) {
    info_ = info;
    // The other figures have already been replaced here; only the team and the selection flag
    // stay.
    if (!info.petList) return;
    team_ = common::splitIds(*info.petList);
    isFirstSelection_ = !isTeamComplete();
}

void CharmBattlePetInfoListProxy::updateList(const std::string& petIds) {
    team_ = common::splitIds(petIds);
    // Cleared whatever the length of the list, unlike in update().
    isFirstSelection_ = false;
}

bool CharmBattlePetInfoListProxy::isTeamComplete() const { return getListN() == common::BATTLE_TEAM_SIZE; }

std::optional<int> CharmBattlePetInfoListProxy::getBattleSlotNum(const Id& petId) const {
    const auto slot = std::ranges::find(team_, petId);
    if (slot == team_.end()) return {};
    return static_cast<int>(slot - team_.begin()) + 1;
}

std::optional<Id> CharmBattlePetInfoListProxy::getBattlePetbySlotNum(int slot) const {
    if (slot < 1 || slot > getListN()) return {};
    return team_[static_cast<std::size_t>(slot) - 1];
}

const PetRecord* CharmBattlePetInfoListProxy::findBattlePet(int slot) const {
    const auto petId = getBattlePetbySlotNum(slot);
    if (!petId) return nullptr;
    const PetRecord* pet = use<OwnerPetListProxy>().getPet(*petId);
    // A record marked inInventory doesn't count as standing on a farm, so the stock list is asked
    // instead.
    return pet && !pet->inInventory ? pet : use<OwnerStockPetListProxy>().getPet(*petId);
}

void CharmBattlePetInfoListProxy::setBattlePet(int slot, const Id& petId) {
    const auto held = std::ranges::find(team_, petId);
    // For an unfilled slot the pet is appended: with one pet in the team, slot 3 puts the new one
    // in slot 2. A pet already in the team stays where it is, and a full team takes no more.
    if (!getBattlePetbySlotNum(slot)) {
        if (held == team_.end() && getListN() < common::BATTLE_TEAM_SIZE) team_.push_back(petId);
        return;
    }
    // The slot is known to be filled, so the index is in range. With 7, 8, 9 in the team, putting
    // 9 in slot 1 gives 9, 8, 7; the swap keeps an id from appearing twice.
    Id& place = team_[static_cast<std::size_t>(slot) - 1];
    if (held == team_.end())
        place = petId;
    else
        std::swap(*held, place);
}

std::string CharmBattlePetInfoListProxy::getBattlePetList() const { return common::joinIds(team_); }

std::string CharmBattlePetInfoListProxy::getBattlePetTypeList() const {
    std::vector<Id> breeds;
    // Pets without a record are skipped, so the result can be shorter than getBattlePetList() and
    // its positions need not match the slots.
    for (int slot = 1; slot <= getListN(); ++slot)
        if (const PetRecord* pet = findBattlePet(slot)) breeds.push_back(pet->petTypeId);
    return common::joinIds(breeds);
}

void CharmBattlePetInfoListProxy::setTodayCharmPetList(const std::string& petTypeIds) {
    todayCharmPets_ = common::splitIds(petTypeIds);
}

bool CharmBattlePetInfoListProxy::isTodayCharmPet(const Id& petTypeId) const {
    return std::ranges::count(todayCharmPets_, petTypeId) > 0;
}

}
