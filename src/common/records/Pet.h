#pragma once
#include "common/Record.h"

namespace common {

// What a pet is about, or suffers from.
enum class PetState { IDLE, EAT, SCOLDED, ILL };
inline constexpr std::string_view PET_STATE_NAMES[] = {"idle", "eat", "frighten", "ill"};
constexpr std::span<const std::string_view> namesOf(PetState) { return PET_STATE_NAMES; }

// How it stands with a pet that eats on another farm.
enum class PetStealState { NONE, REPORTED, ALLOWED, KICKED };
inline constexpr std::string_view PET_STEAL_STATE_NAMES[] = {"none", "reported", "allowed", "kicked"};
constexpr std::span<const std::string_view> namesOf(PetStealState) { return PET_STEAL_STATE_NAMES; }

// A sheep, wherever it is.
struct PetRecord {
    Id petId, petTypeId, userId, farmId; // its home
    Id currentUserId, currentFarmId;     // the farm it stands on
    std::string name;
    PetState state = PetState::IDLE;
    Id wishItem, lastFeedCrop;
    Id currentFieldId = -1; // the field it eats from
    // Seconds of wool growth: credited in all, and the last meal's share of it.
    int woolGrowingTime = 0, lastAddedWoolGrowingTime = 0;
    int passFeedStart = 0, passFeedComplete = 0, passIll = 0, passTouch = 0, passBath = 0; // seconds since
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
    std::optional<std::string> howNpcFarmVuverirozuv; // farms of the story only: "allow" lets a thief go

    static constexpr Member MEMBERS[] = {
        member<&PetRecord::petId>("petId"),
        member<&PetRecord::petTypeId>("petTypeId"),
        member<&PetRecord::userId>("userId"),
        member<&PetRecord::farmId>("farmId"),
        member<&PetRecord::currentUserId>("currentUserId"),
        member<&PetRecord::currentFarmId>("currentFarmId"),
        escapedMember<&PetRecord::name>("name"),
        member<&PetRecord::state>("state"),
        member<&PetRecord::wishItem>("wishItem"),
        member<&PetRecord::lastFeedCrop>("lastFeedCrop"),
        member<&PetRecord::currentFieldId>("currentFieldId"),
        member<&PetRecord::woolGrowingTime>("woolGrowingTime"),
        member<&PetRecord::lastAddedWoolGrowingTime>("lastAddedWoolGrowingTime"),
        member<&PetRecord::passFeedStart>("passFeedStart"),
        member<&PetRecord::passFeedComplete>("passFeedComplete"),
        member<&PetRecord::passIll>("passIll"),
        member<&PetRecord::passTouch>("passTouch"),
        member<&PetRecord::passBath>("passBath"),
        member<&PetRecord::lastFeedStartAt>("lastFeedStartAt"),
        member<&PetRecord::lastFeedCompleteAt>("lastFeedCompleteAt"),
        member<&PetRecord::illStartedAt>("illStartedAt"),
        member<&PetRecord::lastTouchAt>("lastTouchAt"),
        member<&PetRecord::lastBathAt>("lastBathAt"),
        member<&PetRecord::buyAt>("buyAt"),
        member<&PetRecord::quality>("quality"),
        member<&PetRecord::growPoint>("growPoint"),
        member<&PetRecord::stealState>("stealState"),
        member<&PetRecord::wasBox>("wasBox"),
        member<&PetRecord::boxId>("boxId"),
        member<&PetRecord::helpFriendUserId>("helpFriendUserId"),
        member<&PetRecord::inInventory>("inInventory"),
        member<&PetRecord::sheepartId>("sheepartId"),
        member<&PetRecord::applySticker>("applySticker"),
        member<&PetRecord::charmBattleLevel>("charmBattleLevel"),
        member<&PetRecord::renameFree>("renameFree"),
        member<&PetRecord::howNpcFarmVuverirozuv>("howNpcFarmVuverirozuv"),
    };
};

// A breed that the player has owned once.
struct PetCollectionRecord {
    Id userId, petTypeId;
    std::string createdAt;

    static constexpr Member MEMBERS[] = {
        member<&PetCollectionRecord::userId>("userId"),
        member<&PetCollectionRecord::petTypeId>("petTypeId"),
        member<&PetCollectionRecord::createdAt>("createdAt"),
    };
};

}
