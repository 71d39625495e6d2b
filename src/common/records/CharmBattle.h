#pragma once
#include "common/Record.h"

namespace common {

// A player's standing in the charm battle.
struct OwnerCharmBattleInfo {
    std::optional<std::string> petList; // the ids of the team's pets, joined by ","
    int battlePoint = 0;
    int battleCount = 0;  // free battles left today
    int lastAddedNum = 0; // points that the last battle brought or cost
    int weeklyBattleCount = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petList>("petList"),
        member<&R::battlePoint>("battlePoint"),
        member<&R::battleCount>("battleCount"),
        member<&R::lastAddedNum>("lastAddedNum"),
        member<&R::weeklyBattleCount>("weeklyBattleCount"),
    };
};

// A row of the top ranking or of the friends' ranking.
struct CharmRankingInfo {
    Id userId;
    std::string name, thumbnailURL; // encrypted in transit
    std::optional<int> rank;        // in the top ranking only
    int score = 0;
    int level = 0;
    std::string petTypeIdList; // the breeds of the team, joined by ","

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::name>("name"),
        member<&R::thumbnailURL>("thumbnailURL"),
        member<&R::rank>("rank"),
        member<&R::score>("score"),
        member<&R::level>("level"),
        member<&R::petTypeIdList>("petTypeIdList"),
    };
};

// What a battle is paid with: one of the day's free battles, a battle ticket, or candies.
enum class BattleTicket { FREE, TICKET, CASH };
inline constexpr std::string_view BATTLE_TICKET_NAMES[] = {"false", "ticket", "cash"};
constexpr std::span<const std::string_view> namesOf(BattleTicket) { return BATTLE_TICKET_NAMES; }

enum class BattleTeam { MY_TEAM, ENEMY_TEAM };
inline constexpr std::string_view BATTLE_TEAM_NAMES[] = {"myTeam", "enemyTeam"};
constexpr std::span<const std::string_view> namesOf(BattleTeam) { return BATTLE_TEAM_NAMES; }

// Stands for the name of an opponent or a pet that has none: the game shows one of its own.
inline constexpr const char* DUMMY_NAME = "dummy";

// Cute outshines grace, grace outshines chic, and chic outshines cute.
enum class Charm { CUTE, GRACE, CHIC };
inline constexpr std::string_view CHARM_NAMES[] = {"cute", "grace", "chic"};
constexpr std::span<const std::string_view> namesOf(Charm) { return CHARM_NAMES; }

// One of the six pets on the stage.
struct CharmBattleInGamePet {
    Id id;         // its breed
    int place = 0; // 1 to 3 the player's, 4 to 6 the opponent's
    BattleTeam team = BattleTeam::MY_TEAM;
    Charm charmType = Charm::CUTE;
    int level = 1;
    std::string petName;
    bool onSkill = false;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),           member<&R::place>("place"),
        member<&R::team>("team"),       member<&R::charmType>("charmType"),
        member<&R::level>("level"),     member<&R::petName>("petName"),
        member<&R::onSkill>("onSkill"),
    };
};

// A battle as the server has decided it; the game only plays it out.
struct CharmBattleInGameInfo {
    double myHp = 0, enemyHp = 0;
    BattleTeam winTeam = BattleTeam::MY_TEAM;
    Id enemyId;
    int myBattlePoint = 0, enemyBattlePoint = 0; // before the battle
    std::string enemyName;                       // encrypted, or DUMMY_NAME for the placement team

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::myHp>("myHp"),
        member<&R::enemyHp>("enemyHp"),
        member<&R::winTeam>("winTeam"),
        member<&R::enemyId>("enemyId"),
        member<&R::myBattlePoint>("myBattlePoint"),
        member<&R::enemyBattlePoint>("enemyBattlePoint"),
        member<&R::enemyName>("enemyName"),
    };
};

}
