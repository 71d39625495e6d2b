#pragma once
#include "common/Cipher.h"
#include "common/Clock.h"
#include "server/content/Content.h"
#include "server/items/Belongings.h"
#include <random>

namespace server {

// What every request works with.
struct World {
    Storage storage;
    const Content content;
    const common::Cipher fieldCipher;
    std::mt19937 chance{std::random_device()()};
};

// One request while it is answered: what is asked, who asks, the records to look at and to change, and the
// answer that tells the game of every change.
class Call {
public:
    using Members = std::map<std::string, std::string, std::less<>>;

    Call(World& theWorld, Members members)
        : world(theWorld)
        , storage(theWorld.storage)
        , data(theWorld.content.data)
        , settings(theWorld.content.settings)
        , items(storage, data)
        , members_(std::move(members)) {}

    World& world;
    Storage& storage;
    const common::StaticData& data;
    const ServerSettings& settings;

    // Who asks; their login key has been checked.
    Id player;
    Belongings items;

    Answer answer;
    // Records that a refusal sends back, because the game may hold old ones.
    Answer reload;

    // A member of the request; empty when it didn't come.
    std::string text(std::string_view name) const;
    Id id(std::string_view name) const { return text(name); }
    std::vector<Id> ids(std::string_view name) const;
    // 0 when it is no number.
    int number(std::string_view name) const;

    // A player's record; refuses when there is none.
    common::UserRecord user(const Id& userId) const;
    // As it goes on the road, name and picture hidden.
    common::UserRecord sealed(common::UserRecord user) const;

    std::int64_t now() const { return storage.now; }
    // 0 up to below.
    int random(std::size_t below);

private:
    Members members_;
};

// A request that the server answers.
struct Endpoint {
    std::string_view name;
    void (*run)(Call& call);
    // The member that must name the player, if any.
    std::string_view player = "userId";
    bool needsLoginKey = true;
};

// What a feature of the game adds to the server.
struct Feature {
    std::span<const Endpoint> endpoints;
    // Adds the feature's lists to the answer of a login.
    void (*addToLogin)(Call& call) = nullptr;
    // Adds the feature's lists to the answer of a visit to that player's farm.
    void (*addToVisit)(Call& call, const Id& owner) = nullptr;
};

// All of them, each in a folder of its own.
std::span<const Feature* const> features();

}
