#pragma once
#include "common/Record.h"

namespace common {

// A pet's current activity or ailment.
enum class PetState { IDLE, EAT, SCOLDED, ILL };
inline constexpr std::string_view PET_STATE_NAMES[] = {"idle", "eat", "frighten", "ill"};
constexpr std::span<const std::string_view> namesOf(PetState) { return PET_STATE_NAMES; }

// The status of a pet that steals food on another farm.
enum class PetStealState { NONE, REPORTED, ALLOWED, KICKED };
inline constexpr std::string_view PET_STEAL_STATE_NAMES[] = {"none", "reported", "allowed", "kicked"};
constexpr std::span<const std::string_view> namesOf(PetStealState) { return PET_STEAL_STATE_NAMES; }

// A sheep, wherever it is.
struct PetRecord {
    Id petId, petTypeId, userId, farmId; // userId and farmId: its home
    Id currentUserId, currentFarmId;     // the farm it stands on
    std::string name;
    PetState state = PetState::IDLE;
    Id wishItem, lastFeedCrop;
    Id currentFieldId = -1; // the field it eats from
    int eatDuration = 0;    // seconds; ten times the crop's for a thief in honey
    // Seconds of wool: all that has grown or is still growing, and the part that was yet to grow when the
    // last meal ended.
    int woolGrowingTime = 0, lastAddedWoolGrowingTime = 0;
    // Seconds since each of these events; passIll also counts from the last healing or stay in the stock.
    int passFeedStart = 0, passFeedComplete = 0, passIll = 0, passTouch = 0, passBath = 0;
    std::string lastFeedStartAt, lastFeedCompleteAt, illStartedAt, lastTouchAt, lastBathAt, buyAt;
    int quality = 0, growPoint = 0;
    PetStealState stealState = PetStealState::NONE;
    bool wasBox = false;
    Id boxId, helpFriendUserId = -1;
    bool inInventory = false; // in the stock
    Id sheepartId;            // the building that houses it
    bool applySticker = false;
    int charmBattleLevel = 1;
    int renameFree = 0;
    std::optional<std::string> howNpcFarmVuverirozuv; // NPC farms only: "allow" lets a thief go

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petId>("petId"),
        member<&R::petTypeId>("petTypeId"),
        member<&R::userId>("userId"),
        member<&R::farmId>("farmId"),
        member<&R::currentUserId>("currentUserId"),
        member<&R::currentFarmId>("currentFarmId"),
        escapedMember<&R::name>("name"),
        member<&R::state>("state"),
        member<&R::wishItem>("wishItem"),
        member<&R::lastFeedCrop>("lastFeedCrop"),
        member<&R::currentFieldId>("currentFieldId"),
        member<&R::eatDuration>("eatDuration"),
        member<&R::woolGrowingTime>("woolGrowingTime"),
        member<&R::lastAddedWoolGrowingTime>("lastAddedWoolGrowingTime"),
        member<&R::passFeedStart>("passFeedStart"),
        member<&R::passFeedComplete>("passFeedComplete"),
        member<&R::passIll>("passIll"),
        member<&R::passTouch>("passTouch"),
        member<&R::passBath>("passBath"),
        member<&R::lastFeedStartAt>("lastFeedStartAt"),
        member<&R::lastFeedCompleteAt>("lastFeedCompleteAt"),
        member<&R::illStartedAt>("illStartedAt"),
        member<&R::lastTouchAt>("lastTouchAt"),
        member<&R::lastBathAt>("lastBathAt"),
        member<&R::buyAt>("buyAt"),
        member<&R::quality>("quality"),
        member<&R::growPoint>("growPoint"),
        member<&R::stealState>("stealState"),
        member<&R::wasBox>("wasBox"),
        member<&R::boxId>("boxId"),
        member<&R::helpFriendUserId>("helpFriendUserId"),
        member<&R::inInventory>("inInventory"),
        member<&R::sheepartId>("sheepartId"),
        member<&R::applySticker>("applySticker"),
        member<&R::charmBattleLevel>("charmBattleLevel"),
        member<&R::renameFree>("renameFree"),
        member<&R::howNpcFarmVuverirozuv>("howNpcFarmVuverirozuv"),
    };
};

inline bool isAway(const PetRecord& pet) { return pet.currentUserId != pet.userId; } // on another's farm

// A breed that the player has owned once.
struct PetCollectionRecord {
    Id userId, petTypeId;
    std::string createdAt;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::petTypeId>("petTypeId"),
        member<&R::createdAt>("createdAt"),
    };
};

}
