#pragma once
#include "common/records/types/Settings.h"
#include "server/core/Call.h"

#include <iosfwd>

namespace server {

// A request that the server answers.
struct Endpoint {
    std::string_view name;
    void (*run)(Call& call);
    // The parameter that must name the player; "" when none does.
    std::string_view player = "userId";
    bool needsLoginKey = true;
    bool servesBlocked = false; // true for the login, which tells blocked players for how long
};

// The members that a feature adds to plans (model/Plan.h), and how it sets a new player up with them.
struct PlanPart {
    const common::Schema* schema = nullptr;
    void (*apply)(Call& call, std::string_view plan) = nullptr;
};

// APPLY may throw std::invalid_argument for a mistake in the plan.
template <class Members, void (*APPLY)(Call&, const Members&)> constexpr PlanPart planPart() {
    return {&common::schemaOf<Members>(),
            [](Call& call, std::string_view plan) { APPLY(call, common::fromText<Members>(plan)); }};
}

// Something that farmserver and scripts can bring about for a player: "wolf 1001". It runs as that player, in
// a transaction of its own, and `words` is the rest of the line. If it returns false, nothing is changed.
struct Command {
    std::string_view name;
    bool (*run)(Call& call, std::istream& words);
};

template <class Settings> void loadSettings(Content& content) { content.load<Settings>(); }

// What one endpoint file adds to the server. Everything is optional.
struct Feature {
    std::span<const Endpoint> endpoints = {};
    // Loads the feature's settings when the server starts: `loadSettings<CareSettings>`.
    void (*load)(Content& content) = nullptr;
    // Runs once the database is open, in a transaction without a player.
    void (*onStart)(Call& call) = nullptr;
    // Runs before anything is read of a farm that the player visits.
    void (*beforeVisit)(Call& call, const Id& owner) = nullptr;
    // Adds the feature's lists to the answer of a login, the empty ones too: the game replaces its own by
    // them.
    void (*addToLogin)(Call& call) = nullptr;
    // Adds the feature's lists of `owner`'s farm to an answer, when the player comes there or asks for news.
    void (*addToVisit)(Call& call, const Id& owner) = nullptr;
    // Run before and after the endpoint of every request, in its transaction. A refusal skips `afterRequest`.
    void (*beforeRequest)(Call& call, std::string_view endpoint) = nullptr;
    void (*afterRequest)(Call& call, std::string_view endpoint) = nullptr;
    // Runs after a player's request was refused and undone. `news.answer` is sent with the refusal.
    void (*afterRefusal)(Call& news) = nullptr;
    PlanPart plan = {};
    std::span<const Command> commands = {};
};

// All features, in the order of Features.cpp.
std::span<const Feature* const> features();
const Endpoint* findEndpoint(std::string_view name);
const Command* findCommand(std::string_view name);

// The content with the settings of all features.
Content loadContent(const std::filesystem::path& folder);

}
