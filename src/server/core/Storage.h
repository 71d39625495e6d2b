#pragma once
#include "common/Record.h"
#include "server/core/Database.h"

namespace server {

using common::Id;

// The lists of an answer in which the game expects a changed record, and a removed one.
struct ChangeLists {
    const char* updated;
    const char* removed = nullptr;
};

// How records of one type are stored. Whoever owns the type specializes it:
//
//     template <> struct Shelf<WolfRecord> {
//         static constexpr std::string_view KIND = "wolf";
//         static Id key(const WolfRecord& wolf);            // unique among its owner's records
//         static ChangeLists lists(const WolfRecord& wolf); // for Call::save and Call::remove
//         static Id owner(const WolfRecord& wolf);          // optional; else its userId, else the player
//         static std::string mark(const WolfRecord& wolf);  // optional; an index across all owners
//     };
template <class Record> struct Shelf;

// All records of all players. A record with a `passTime(record, seconds)` function is loaded with the time
// since it was saved added to its timers.
class Storage {
public:
    explicit Storage(const std::filesystem::path& file);

    // The time of the current request.
    std::int64_t now = 0;

    template <class Record> std::optional<Record> find(const Id& owner, const Id& key = {}) {
        std::optional<Record> found;
        read(Shelf<Record>::KIND, owner, key,
             [&](auto age, auto body) { found = decode<Record>(age, body); });
        return found;
    }

    template <class Record> std::vector<Record> all(const Id& owner) {
        std::vector<Record> found;
        readAll(Shelf<Record>::KIND, owner,
                [&](auto age, auto body) { found.push_back(decode<Record>(age, body)); });
        return found;
    }

    template <class Record> std::vector<Record> marked(const std::string& mark) {
        std::vector<Record> found;
        readMarked(Shelf<Record>::KIND, mark,
                   [&](auto age, auto body) { found.push_back(decode<Record>(age, body)); });
        return found;
    }

    template <class Record> void save(const Id& owner, const Record& record) {
        using Kind = Shelf<Record>;
        std::string mark;
        if constexpr (requires { Kind::mark(record); }) mark = Kind::mark(record);
        write(Kind::KIND, owner, Kind::key(record), mark, common::toText(record));
    }

    template <class Record> void remove(const Id& owner, const Record& record) {
        erase(Shelf<Record>::KIND, owner, Shelf<Record>::key(record));
    }

    // 1, 2, 3 .. for each name; the first comes after `from`.
    std::int64_t nextId(std::string_view name, std::int64_t from = 0);

    Database& database() { return database_; }

private:
    using Found = std::function<void(int age, std::string_view body)>;

    template <class Record> static Record decode(int age, std::string_view body) {
        auto record = common::fromText<Record>(body);
        if constexpr (requires { passTime(record, age); }) passTime(record, age);
        return record;
    }

    void read(std::string_view kind, const Id& owner, const Id& key, const Found& found);
    void readAll(std::string_view kind, const Id& owner, const Found& found);
    void readMarked(std::string_view kind, std::string_view mark, const Found& found);
    void write(std::string_view kind, const Id& owner, const Id& key, std::string_view mark,
               const std::string& body);
    void erase(std::string_view kind, const Id& owner, const Id& key);
    void deliver(Database::Row row, const Found& found) const;

    Database database_;
};

}
