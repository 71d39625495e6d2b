#pragma once
#include "common/records/types/Pet.h"
#include "common/rules/Pets.h" // passTime, used by ListProxy
#include "game/lib/LocalPushEntry.h"
#include "game/model/ListProxy.h"
#include "game/model/RetryBackoff.h"
#include "game/model/pets/PetInstanceInfo.h"

namespace game {

// The answer to a query: copies, which stay valid when the list changes.
using PetRecords = std::vector<PetRecord>;

// The pets on the farm on screen, guests too. Their wishes are updated every second; a pet whose meal should
// be over is fetched from the server.
class CurrentPetListProxy : public ListProxy<CurrentPetListProxy, PetInstanceInfo, makePetId, PetRecord> {
public:
    static constexpr ListNotices NOTICES{"CurrentPetListProxyUpdate", "CurrentPetListProxyUpdateList",
                                         "CurrentPetListProxyRemoveList"};

    explicit CurrentPetListProxy(Game& game);

    const PetInstanceInfo* getPet(const Id& petId, const Id& userId) const;
    PetRecords getOwnerPetList() const;  // the player's
    PetRecords getFriendPetList() const; // everybody else's
    int getNumberOfPetOfTargetUser(const Id& userId) const;
    // For each crop, how many of the player's hungry sheep wish for it.
    std::map<Id, int> getHungryPetList() const;
    int getPetListIndex(const PetRecord& pet) const; // from 1; -1 when it isn't here

private:
    bool timePasses() const override;
    void merged(PetInstanceInfo& pet) override;
    void tick();
    void followRequests();
    bool isMealOver(const PetRecord& pet) const;

    RetryBackoff<Lanholm::PetKey> backoff_;
};

struct OwnerPetInfo : PetInstanceInfo {
    std::optional<int> grade; // stars at the last tick
};

enum class PetSortMode { CLASS, NAME, BIRTH };

// The player's own pets on any farm. Queries leave out those in the stock, unless they say otherwise.
class OwnerPetListProxy : public ListProxy<OwnerPetListProxy, OwnerPetInfo, makePetId, PetRecord> {
public:
    static constexpr ListNotices NOTICES{"OwnerPetListProxyUpdate", "OwnerPetListProxyUpdateList",
                                         "OwnerPetListProxyRemoveList"};

    static constexpr Notice<Lanholm::PetKey, int> NEW_STAR{"OwnerPetListProxy/newStar"}; // the pet, its stars

    explicit OwnerPetListProxy(Game& game);

    PetSortMode petSortMode = PetSortMode::CLASS; // of the diary's two lists

    const OwnerPetInfo* getPet(const Id& petId) const;             // also a stocked one trained since login
    const OwnerPetInfo* getPetByTypeId(const Id& petTypeId) const; // any one

    int getTotalPetCount() const;
    int getPetCount(const Id& petTypeId) const;
    bool isHavePet(const Id& petTypeId) const { return isHavePetCount(petTypeId); }
    bool isHavePetCount(const Id& petTypeId, int num = 1) const { return getPetCount(petTypeId) >= num; }
    bool isHavePetByClass(const Id& classId) const { return isHavePetCountByClass(classId) > 0; }
    int isHavePetCountByClass(const Id& classId) const; // how many, despite the name
    int getFullQualityPetCountByClass(const Id& classId, int rareness) const;
    int getFullQualityPetCountByTypeId(const Id& petTypeId) const;
    int getBabyPetCount() const;
    int getAdultPetCount() const;
    int getNumberOfPetInFriendUser(const Id& userId) const; // that stand on this user's farm

    PetRecords getFullQualityPetsByTypeId(const Id& petTypeId) const;
    PetRecords getAdultPetList() const;
    PetRecords getBabyPetList() const;
    PetRecords getTotalPetList() const;                          // the stock's come last; both parts by class
    PetRecords getNotInventoryPetList() const;                   // by petSortMode
    PetRecords getNotInvenAndMyFarmPetList() const;              // those at home
    PetRecords getNotInvenAndNotStickerAndMyFarmPetList() const; // adults that can take a sticker
    PetRecords getCharmBattleSelectPetList() const;              // adults, then those of the stock
    PetRecords getDiaryPetList() const;                          // those on screen, then those away from home
    PetRecords getHungryPetList() const;                         // those that may be sent to steal

    // When wool is ready, and when sheep and lambs get hungry.
    struct Pushes {
        std::vector<LocalPushEntry> harvest, hungry, babyHungry;
    };
    Pushes getPushList();

private:
    // This brings stocked pets into the list, too.
    void updateCharmbattlePet(const PetRecords& trained) { updateList(trained, false); }
    PetRecords select(const std::function<bool(const PetRecord&)>& wanted) const;
    void merged(OwnerPetInfo& pet) override;
    void tick();
    void endMealAwayFromHome(PetRecord& pet) const;
    std::optional<int> getWoolTime(const PetRecord& pet, const common::PetType& type) const;
};

// The player's pets in the stock, off the map. Its capacity is OwnerInfoProxy's petInvenNum.
class OwnerStockPetListProxy : public ListProxy<OwnerStockPetListProxy, PetRecord, makePetId> {
public:
    static constexpr ListNotices NOTICES{"OwnerStockPetListProxyUpdate", "OwnerStockPetListProxyUpdateList",
                                         "OwnerStockPetListProxyRemoveList"};

    explicit OwnerStockPetListProxy(Game& game);

    const PetRecord* getPet(const Id& petId) const;
    int getTotalPetCount() const { return static_cast<int>(getListN()); }
    PetRecords getSortList() const; // by the player's petSortMode, the other way round

private:
    void updateCharmbattlePet(const PetRecords& trained);
};

}
