#pragma once
#include "common/rules/Pets.h" // passTime, used by ListProxy
#include "game/lib/LocalPushEntry.h"
#include "game/model/ListProxy.h"
#include "game/model/PetInstanceInfo.h"
#include "game/model/RetryBackoff.h"

namespace game {

// The pets on the farm on screen, guests too. Their wishes are updated every second; a pet whose meal should
// be over is fetched from the server.
class CurrentPetListProxy : public ListProxy<CurrentPetListProxy, PetInstanceInfo, makePetId, PetRecord> {
public:
    explicit CurrentPetListProxy(Game& game);

private:
    bool timePasses() const override;
    void taken(PetInstanceInfo& pet) override { refreshWish(pet); }
    void tick();
    bool refreshWish(PetInstanceInfo& pet) const;
    bool isMealOver(const PetRecord& pet) const;

    RetryBackoff<Lanholm::PetKey> backoff_;
};

struct OwnerPetInfo : PetRecord {
    std::optional<int> grade; // stars that the player has seen
};

// The player's own pets on any farm, except those in the stock.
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
    void tick();
    void celebrate(const PetRecord& pet, int grade) const;
    std::optional<int> getWoolTime(const PetRecord& pet, const common::PetType& type) const;
};

// The player's pets in the stock, off the map. Its capacity is OwnerInfoProxy's petInvenNum.
class OwnerStockPetListProxy : public ListProxy<OwnerStockPetListProxy, PetRecord, makePetId> {
public:
    explicit OwnerStockPetListProxy(Game& game);
};

}
