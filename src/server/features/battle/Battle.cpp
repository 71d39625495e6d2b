// A charm battle: it is paid for and decided at its start, and rewarded when the game has played it out.
#include "common/Saturate.h"
#include "common/records/types/Pet.h"
#include "server/core/Feature.h"
#include "server/features/battle/Standing.h"
#include "server/model/Farm.h"
#include "server/model/Friendship.h"
#include "server/model/Rewards.h"

namespace server {
namespace {

using namespace common;

// The player's battle in play, until its end or the next login. A new start replaces it.
struct OpenBattle {
    BattleTeam winTeam = BattleTeam::ENEMY_TEAM;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::winTeam>("winTeam")};
};

}

template <> struct Shelf<OpenBattle> {
    static constexpr std::string_view KIND = "openBattle";
    static Id key(const OpenBattle&) { return {}; }
};

namespace {

constexpr int NEAREST_EACH_WAY = 3;

constexpr std::size_t CHARM_COUNT = std::size(CHARM_NAMES);

struct Opponent {
    Id userId;
    std::string name = DUMMY_NAME;
    int score = 0;
    std::vector<Fighter> pets;

    bool isPlacementTeam() const { return userId == 0; }
};

// Three pets on the stage.
struct Side {
    std::vector<Fighter> pets;
    double hp = 0;
    Charm charm = Charm::CUTE; // in which the side is strongest

    bool outshines(const Side& other) const {
        return (static_cast<std::size_t>(charm) + 1) % CHARM_COUNT == static_cast<std::size_t>(other.charm);
    }
};

struct Verdict {
    bool isWon = false;
    const char* battleState = "";
};

// A free battle comes first, even if the request pays: a screen that has been open since yesterday may not
// know that battles are free again.
void pay(Call& call, BattleStanding& standing) {
    if (standing.freeBattles > 0) {
        --standing.freeBattles;
        return;
    }
    const std::string ticket = call.text("ticket");
    if (ticket == nameOf(BattleTicket::TICKET)) return call.items.take(ItemType::BATTLETICKET, 1);
    if (ticket == nameOf(BattleTicket::CASH)) return call.items.take(ItemType::CASH, BATTLE_CANDIES);
    throw Refusal{NO_FREE_BATTLE};
}

Opponent findOpponent(Call& call, int score) {
    const auto& settings = call.settings<BattleSettings>();
    const Opponent placementTeam{.userId = 0, .pets = settings.placementTeam};
    if (score < settings.placementBelow) return placementTeam;

    auto nearest = call.storage.near<BattleStanding>(score, NEAREST_EACH_WAY);
    std::ranges::shuffle(nearest, call.world.random);
    std::ranges::stable_partition(
        nearest, [&](const BattleStanding& other) { return areFriends(call, call.player, other.userId); });
    for (const BattleStanding& other : nearest) {
        const auto user = findContestant(call, other.userId);
        const std::vector<Fighter> pets = fightersOf(call, other);
        if (other.userId != call.player && user && !pets.empty())
            return {other.userId, call.encrypted(*user).name, other.score, pets};
    }
    return placementTeam;
}

CharmPoint charmOf(const Call& call, const Fighter& pet) {
    const PetType* type = call.data.petTypeList.find(pet.petTypeId);
    return type ? getCharmPointInfo(*type) : CharmPoint{nameOf(Charm::CUTE), {}, {}, {}};
}

// A team of fewer than three repeats its pets.
Side lineUp(const Call& call, const std::vector<Fighter>& team) {
    if (team.empty()) throw Refusal{NO_BATTLE_TEAM};
    const std::vector<Id> favoured = todayCharmPets(call);
    const double bonus = 1 + call.settings<BattleSettings>().todayBonusPercent / 100.0;
    Side side;
    double points[CHARM_COUNT] = {};
    for (std::size_t place = 0; place < BATTLE_TEAM_SIZE; ++place) {
        const Fighter& pet = side.pets.emplace_back(team[place % team.size()]);
        const CharmPoint charm = charmOf(call, pet);
        const CharmValue values[CHARM_COUNT] = {charm.cute, charm.grace, charm.chic};
        const double factor = std::ranges::count(favoured, pet.petTypeId) > 0 ? bonus : 1;
        for (std::size_t kind = 0; kind < CHARM_COUNT; ++kind)
            points[kind] += (values[kind].defaultPoint + values[kind].upPoint * (pet.level - 1.0)) * factor;
    }
    side.hp = std::max(std::round(points[0] + points[1] + points[2]), 1.0);
    side.charm = static_cast<Charm>(std::ranges::max_element(points) - points);
    return side;
}

// When the HP differ by more than a tenth, the game's hits always let the side with more HP win. So the
// charms may decide only closer battles.
Verdict judge(const Side& mine, const Side& theirs) {
    const double gap = std::abs(mine.hp - theirs.hp), larger = std::max(mine.hp, theirs.hp);
    const bool isClose = gap * 10 < larger, isEven = gap * 20 <= larger, isStronger = mine.hp >= theirs.hp;
    if (isClose && mine.outshines(theirs)) return {true, "state3_win"};
    if (isClose && theirs.outshines(mine)) return {false, "state3_lose"};
    if (isEven) return {isStronger, "state4"};
    return {isStronger, isStronger ? "state1_win" : "state1_lose"};
}

// A pet shows its skill when its charm is the one that leads its team.
void answerPets(Call& call, const Side& side, BattleTeam team) {
    int place = team == BattleTeam::MY_TEAM ? 0 : BATTLE_TEAM_SIZE;
    for (const Fighter& pet : side.pets) {
        const auto charm = valueOf<Charm>(charmOf(call, pet).main);
        call.answer.add("updatedCharmBattleInGamePets",
                        CharmBattleInGamePet{pet.petTypeId, ++place, team, charm, pet.level, pet.name,
                                             charm == side.charm});
    }
}

void startCharmBattle(Call& call) {
    BattleStanding standing = ownStanding(call);
    const Side mine = lineUp(call, fightersOf(call, standing));
    pay(call, standing);
    saveStanding(call, standing, "updatedCharmBattle");

    const Opponent opponent = findOpponent(call, standing.score);
    const Side theirs = lineUp(call, opponent.pets);
    const auto [isWon, battleState] = judge(mine, theirs);
    const OpenBattle battle{isWon ? BattleTeam::MY_TEAM : BattleTeam::ENEMY_TEAM};
    call.storage.save(call.player, battle);

    answerPets(call, mine, BattleTeam::MY_TEAM);
    answerPets(call, theirs, BattleTeam::ENEMY_TEAM);
    call.answer.set("updatedCharmBattleInGameInfo",
                    CharmBattleInGameInfo{mine.hp, theirs.hp, battle.winTeam, opponent.userId, standing.score,
                                          opponent.score, opponent.name});
    call.answer.set("battleState", battleState);
    call.answer.set("mainCharmClassType", nameOf((isWon ? mine : theirs).charm));
    if (opponent.isPlacementTeam()) call.answer.set("dummyTeam", true);
}

void settle(Call& call, BattleStanding& standing, bool isWon) {
    const auto& settings = call.settings<BattleSettings>();
    standing.lastChange = isWon ? settings.winPoints : -std::min(settings.lossPoints, standing.score);
    standing.score = saturatedSum(standing.score, standing.lastChange);
    ++standing.weeklyBattles;
    grant(call, isWon ? call.data.charmBattle.rewardWin : call.data.charmBattle.rewardLose);
}

// A game that logs in plays no battle. If one is still open, its start or its end was lost on the way: it
// counts as it was decided, for it has been paid.
void beforeRequest(Call& call, std::string_view endpoint) {
    if (call.player == 0 || endpoint != "getOwnerData.php") return;
    const auto battle = call.storage.find<OpenBattle>(call.player);
    if (!battle) return;
    call.storage.remove(call.player, *battle);
    BattleStanding standing = ownStanding(call);
    settle(call, standing, battle->winTeam == BattleTeam::MY_TEAM);
    call.storage.save(call.player, standing);
}

// Of what the request says about the outcome, only a forfeit is believed.
void finishCharmBattle(Call& call) {
    BattleStanding standing = ownStanding(call);
    const auto battle = call.storage.find<OpenBattle>(call.player);
    call.didNothing = !battle;
    if (battle) {
        call.storage.remove(call.player, *battle);
        settle(call, standing,
               battle->winTeam == BattleTeam::MY_TEAM && call.text("coercionClose") != "true");
    }
    // Without this list the game would not apply the rewards. The count of battles is added to it.
    call.answer.setEmpty("updatedActions");
    saveStanding(call, standing, "updatedCharmBattlePets");
}

constexpr Endpoint ENDPOINTS[] = {
    {"startCharmBattle.php", startCharmBattle},
    {"finishCharmBattle.php", finishCharmBattle},
};

}

extern const Feature BATTLE{.endpoints = ENDPOINTS, .beforeRequest = beforeRequest};

}
