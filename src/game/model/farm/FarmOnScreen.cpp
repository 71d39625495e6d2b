/*
 * Holds which farm and whose farm is on screen, beside the player's own farm and list of farms.
 * Login answers fill all of these, visits replace only what belongs to the screen, and later
 * changes come in through the update methods. CurrentFarmInfoProxy announces each update with a
 * flag that tells a newly loaded farm from a changed one, and other modules rely on that flag.
 * Whether the player is at home is decided by comparing user ids.
 */
#include "game/model/farm/FarmOnScreen.h"

#include "game/lib/DispatchResponseCmd.h"
#include "game/model/player/OwnerInfoProxy.h"

namespace game {

using common::FarmRecord;

namespace {

constexpr auto CHANGES = DispatchResponseCmd::CHANGES;
constexpr auto LOGIN = DispatchResponseCmd::LOGIN;
constexpr auto VISIT = DispatchResponseCmd::VISIT;

// An answer lists farms, but only the first matters.
template <class F> auto withFirstFarm(F f) {
    // An empty list leaves `f` uncalled, so the farm held before stays. The reference passed to
    // `f` is valid only during the call.
    return [f = std::move(f)](const Answer& part) {
        if (const auto farms = part.as<std::vector<FarmRecord>>(); !farms.empty()) f(farms.front());
    };
}

}

OwnerFarmInfoProxy::OwnerFarmInfoProxy(Game& game)
    : Module(game) {
    farm_.farmId = 1;
    use<DispatchResponseCmd>().on(LOGIN, "updatedFarms",
                                  withFirstFarm([this](const auto& farm) { update(farm); }));
}

OwnerFarmListInfoProxy::OwnerFarmListInfoProxy(Game& game)
    : Module(game) {
    use<DispatchResponseCmd>().on(
        LOGIN, "farmList", [this](const Answer& list) { farms_ = list.as<std::vector<FarmRecord>>(); });
}

CurrentFarmInfoProxy::CurrentFarmInfoProxy(Game& game)
    : Module(game) {
    auto& answers = use<DispatchResponseCmd>();
    // Both answers load a farm afresh, so `loadedAnew` is true even if it is the same farm as
    // before.
    for (const auto about : {LOGIN, VISIT})
        answers.on(about, "updatedFarms",
                   withFirstFarm([this](const FarmRecord& farm) { update(farm, true); }));
}

// Compares only the user, so it holds for whichever of the player's farms is on screen.
bool CurrentFarmInfoProxy::isMyFarm() const { return farm_.userId == use<OwnerInfoProxy>()->userId; }

void CurrentFarmInfoProxy::update(const FarmRecord& farm, bool loadedAnew) {
    // Must be worked out before farm_ is overwritten, as it compares the old ids with the new.
    const bool isNew = loadedAnew || farm.userId != farm_.userId || farm.farmId != farm_.farmId;
    farm_ = farm;
    // Sent after the record is stored, because observers read it: FarmSocketHandler takes the new
    // farmId from here.
    send(UPDATE, isNew);
}

void CurrentFarmInfoProxy::updateCitySize(int farmSize) {
    farm_.farmSize = farmSize;
    send(UPDATE, false);
}

CurrentUserInfoProxy::CurrentUserInfoProxy(Game& game)
    : Module(game) {
    auto& answers = use<DispatchResponseCmd>();
    for (const auto about : {LOGIN, VISIT}) {
        answers.on(about, "user", [this](const Answer& user) { update(user); });
        answers.on(about, "weeklyFriendScore",
                   [this](const Answer& week) { week["score"].mergeInto(friendScore_); });
    }
    // Changes bring the player's own record, which counts here while they are at home.
    answers.on(CHANGES, "user", [this](const Answer& part) {
        // On a visit the ids differ, and the player's own data must not be merged into the host's
        // record.
        if (part.get<common::Id>("userId") == user_.userId) mergeUser(user_, part, this->game());
    });
    for (const auto about : {VISIT, CHANGES})
        answers.on(about, "updatedPresentAp",
                   [this](const Answer& present) { presentCount_ = present.get<int>("num"); });
}

// Replaces the whole record, unlike the overload for server answers, which merges.
void CurrentUserInfoProxy::update(const common::UserRecord& user, bool isNpc) {
    user_ = user;
    isNpc_ = isNpc;
}

void CurrentUserInfoProxy::update(const Answer& user) {
    // Without a user in the answer, the NPC flag must stay as it is too.
    if (!user) return;
    isNpc_ = false;
    mergeUser(user_, user, game());
}

std::function<bool(Game&)> onFarmOf(const common::Id& userId) {
    // The id is copied into the function, which looks at the farm on screen only when it is
    // called.
    return [userId](Game& game) { return game.use<CurrentFarmInfoProxy>()->userId == userId; };
}

void applyUpdatedFarms(Game& game, const Answer& answer) {
    withFirstFarm([&](const FarmRecord& farm) {
        // The player's own farm is updated wherever they are; the farm on screen follows only at
        // home. For the same farm, UPDATE then carries false, as nothing was loaded anew.
        game.use<OwnerFarmInfoProxy>().update(farm);
        // The player may have gone visiting meanwhile.
        if (game.use<CurrentFarmInfoProxy>().isMyFarm()) game.use<CurrentFarmInfoProxy>().update(farm);
    })(answer["updatedFarms"]);
}

}
