#pragma once
#include "common/Cipher.h"
#include "common/Clock.h"
#include "common/records/types/Settings.h"
#include "server/content/Content.h"
#include "server/core/Belongings.h"

#include <functional>
#include <random>

namespace server {

template <> struct Shelf<common::UserRecord> {
    static constexpr std::string_view KIND = "user";
    static Id key(const common::UserRecord&) { return {}; }
    static std::string mark(const common::UserRecord& user) { return user.externalId; }
    // Players who are open to new friends, by level: `storage.near<UserRecord>(level, 20)`.
    static Score score(const common::UserRecord& user) {
        return user.tutorialDone && user.socialFriendOn ? Score(user.level) : std::nullopt;
    }
};

// The state that all requests share.
struct World {
    Storage storage;
    const Content content;
    const common::Cipher fieldCipher;
    const common::CipherKeys keys; // to check what store, video service and social network have signed
    std::mt19937 random{std::random_device()()};
    std::optional<std::string> nextPlan = {}; // for the next new account
    std::vector<Id> testers = {};             // their games take the addresses of url_info_tester.json
};

// One request while it is answered: its parameters, its player, the stored records and the answer.
class Call {
public:
    using Parameters = std::map<std::string, std::string, std::less<>>;

    Call(World& theWorld, Parameters parameters)
        : world(theWorld)
        , storage(theWorld.storage)
        , data(theWorld.content.data)
        , items(storage, data)
        , parameters_(std::move(parameters)) {}

    World& world;
    Storage& storage;
    const common::StaticData& data;

    // The sender. Their login key has been checked, unless the endpoint needs none: then this is only whom
    // the request names, or 0.
    Id player;
    Belongings items;
    void setPlayer(const Id& userId);

    AnswerBuilder answer;
    // What a refusal tells in place of the answer, as the game may hold old records. These run once the
    // request has been undone, so that they find what is really stored.
    std::vector<std::function<void(Call& news)>> ifRefused;
    // Has a refusal tell how many of an item the player has: the game lowered its own count before it asked.
    void tellCountIfRefused(const Id& itemTypeId);
    // Set by a request that is carried out but was in vain, like the bath of a clean sheep: quests don't
    // count it.
    bool didNothing = false;

    // A parameter of the request; empty when it is missing.
    std::string text(std::string_view name) const;
    Id id(std::string_view name) const { return text(name); }
    // The ids in a comma-separated parameter, at most the first thousand.
    std::vector<Id> ids(std::string_view name) const;
    // 0 for a parameter that is missing or no number.
    int number(std::string_view name) const;

    // Stores a record and appends it to its list of the answer.
    template <class Record> void save(const Record& record) {
        storage.save(ownerOf(record, player), record);
        answer.add(Shelf<Record>::lists(record).updated, record);
    }
    void save(const common::UserRecord& user);
    template <class Record> void remove(const Record& record) {
        storage.remove(ownerOf(record, player), record);
        if (const char* list = Shelf<Record>::lists(record).removed) answer.add(list, record);
    }

    // Refuses when there is no such user.
    common::UserRecord user(const Id& userId) const;
    // With name and picture encrypted, as answers carry them.
    common::UserRecord encrypted(common::UserRecord user) const;

    template <class Settings> const Settings& settings() const { return world.content.get<Settings>(); }

    std::int64_t now() const { return storage.now(); }
    // From 0 to below - 1.
    int random(std::size_t below);

private:
    Parameters parameters_;
};

}
