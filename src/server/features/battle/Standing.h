#pragma once
#include "common/records/CharmBattle.h"
#include "common/rules/Battle.h"
#include "server/model/BattleTeam.h"

namespace server {

// A pet as far as a battle is concerned.
struct Fighter {
    Id petTypeId;
    int level = 1;
    std::string name = common::DUMMY_NAME;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::petTypeId>("petTypeId"),
        member<&R::level>("level"),
        member<&R::name>("name"),
    };
};

// A simulated player in the rankings: a neighbour, or, with a name and a level, somebody without a farm.
struct RankedTeam {
    Id userId;
    std::string name, thumbnailURL;
    int level = 1;
    int score = 0;
    std::vector<Fighter> pets;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"), member<&R::name>("name"),   member<&R::thumbnailURL>("thumbnailURL"),
        member<&R::level>("level"),   member<&R::score>("score"), member<&R::pets>("pets"),
    };
};

struct BattleSettings {
    static constexpr const char* FILE = "battle.json";

    int winPoints = 0, lossPoints = 0;
    int todayBonusPercent = 0;
    int placementBelow = 0; // a player with a lower score meets the placement team
    std::vector<Fighter> placementTeam;
    std::vector<int> prizeTiers; // "top 5%" is 5; rankingReward has one entry more, for everybody else
    std::string prizeSender, prizeMessage;
    std::vector<RankedTeam> rankedTeams;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::winPoints>("winPoints"),
        member<&R::lossPoints>("lossPoints"),
        member<&R::todayBonusPercent>("todayBonusPercent"),
        member<&R::placementBelow>("placementBelow"),
        member<&R::placementTeam>("placementTeam"),
        member<&R::prizeTiers>("prizeTiers"),
        member<&R::prizeSender>("prizeSender"),
        member<&R::prizeMessage>("prizeMessage"),
        member<&R::rankedTeams>("rankedTeams"),
    };
};

// The player's standing today: a new day renews the free battles, a new week adds last week's prize.
BattleStanding ownStanding(Call& call);
// Stores a standing, and puts it into the answer as its member `answerAs`.
void saveStanding(Call& call, const BattleStanding& standing, const char* answerAs);

// Equal scores share a rank. 0 for who has no team yet.
int rankOf(Call& call, const BattleStanding& standing);
int countRanked(Call& call);

// A simulated player's team; null for anybody else.
const RankedTeam* findRankedTeam(const Call& call, const Id& userId);
// Name, picture and level of anybody in the rankings.
std::optional<common::UserRecord> findContestant(Call& call, const Id& userId);
// The pets of the team that can fight: not those that are gone or live in a building.
std::vector<Fighter> fightersOf(Call& call, const BattleStanding& standing);

// The three breeds that are stronger today, the same for all players.
std::vector<Id> todayCharmPets(const Call& call);

}
