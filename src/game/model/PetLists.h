#pragma once
#include "common/rules/Pets.h" // passTime, by which the list lets time pass
#include "game/lib/LocalPushEntry.h"
#include "game/model/ListProxy.h"
#include "game/model/Patience.h"
#include "game/model/PetInstanceInfo.h"

namespace game {

// The pets that stand on the farm on screen, guests too. What each of them wishes for is followed every
// second; a pet that must have finished its meal is asked for.
class CurrentPetListProxy : public ListProxy<CurrentPetListProxy, PetInstanceInfo, makePetId, PetRecord> {
public:
    explicit CurrentPetListProxy(Game& game);

private:
    bool timePasses() const override;
    void taken(PetInstanceInfo& pet) override { refreshWish(pet); }
    void beat();
    bool refreshWish(PetInstanceInfo& pet) const;
    bool isMealOver(const PetRecord& pet) const;

    Patience<Lanholm::PetKey> patience_;
};

struct OwnerPetInfo : PetRecord {
    std::optional<int> grade; // stars that the player has seen
};

// The player's own, wherever they are, but for those in the stock.
class OwnerPetListProxy : public ListProxy<OwnerPetListProxy, OwnerPetInfo, makePetId, PetRecord> {
public:
    explicit OwnerPetListProxy(Game& game);

    int getPetCount(const Id& petTypeId) const;
    int getBabyPetCount() const;
    int getAdultPetCount() const;

    // When wool is ready, and when sheep and lambs get hungry.
    struct Pushes {
        std::vector<LocalPushEntry> harvest, hungry, babyHungry;
    };
    Pushes getPushList();

private:
    void beat();
    void celebrate(const PetRecord& pet, int grade) const;
    std::optional<int> getWoolTime(const PetRecord& pet, const common::PetType& type) const;
};

// The player's pets in the stock, off the map. It has OwnerInfoProxy's petInvenNum places.
class OwnerStockPetListProxy : public ListProxy<OwnerStockPetListProxy, PetRecord, makePetId> {
public:
    explicit OwnerStockPetListProxy(Game& game);
};

}
