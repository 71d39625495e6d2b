#pragma once
#include "common/records/CharmBattle.h"
#include "common/records/Pet.h"
#include "game/lib/Module.h"

namespace game {

// The player's charm-battle record, team and rank, and today's charm pets. Slots count from 1.
class CharmBattlePetInfoListProxy : public Module {
public:
    explicit CharmBattlePetInfoListProxy(Game& game);

    // A record without a team leaves the team as it is.
    void update(const common::OwnerCharmBattleInfo& info);
    // The team as the server has saved it.
    void updateList(const std::string& petIds);
    void resetList() { team_.clear(); }

    int getBattlePoint() const { return info_.battlePoint; }
    int getBattleCount() const { return info_.battleCount; }
    int getBattleLastAddedNum() const { return info_.lastAddedNum; }
    int getWeeklyBattleCount() const { return info_.weeklyBattleCount; }

    // The pets in the battle slots, at most three.
    const std::vector<common::Id>& getList() const { return team_; }
    int getListN() const { return static_cast<int>(team_.size()); }
    bool isTeamComplete() const;
    std::optional<int> getBattleSlotNum(const common::Id& petId) const;
    std::optional<common::Id> getBattlePetbySlotNum(int slot) const;
    // On a farm or in the stock; null when the slot is empty or its pet is in neither.
    const common::PetRecord* findBattlePet(int slot) const;
    // A pet that holds another slot changes places with this slot's pet.
    void setBattlePet(int slot, const common::Id& petId);
    // No full team is saved: the picker leads through all three slots.
    bool getFirstBattleSelectPet() const { return isFirstSelection_; }

    // Ids and breeds of the team, joined by ",".
    std::string getBattlePetList() const;
    std::string getBattlePetTypeList() const;

    int getMyRanking() const { return myRanking_; }
    void setMyRanking(int rank) { myRanking_ = rank; }
    int getTotalRankCount() const { return totalRankCount_; }
    void setTotalRankCount(int count) { totalRankCount_ = count; }

    const std::vector<common::Id>& getTodayCharmPetList() const { return todayCharmPets_; }
    void setTodayCharmPetList(const std::string& petTypeIds);
    bool isTodayCharmPet(const common::Id& petTypeId) const;

private:
    common::OwnerCharmBattleInfo info_;
    std::vector<common::Id> team_, todayCharmPets_;
    bool isFirstSelection_ = true;
    int myRanking_ = 0, totalRankCount_ = 0;
};

}
