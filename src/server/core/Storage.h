#pragma once
#include "common/Clock.h"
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
//     template <> struct Shelf<PetRecord> {
//         static constexpr std::string_view KIND = "pet";
//         static Id key(const PetRecord& pet);            // unique among its owner's records
//         static ChangeLists lists(const PetRecord& pet); // for Call::save and Call::remove
//         static Id owner(const PetRecord& pet);          // optional; else its userId, else the player
//         static std::string mark(const PetRecord& pet);  // optional; for `marked`; "" is none
//         static Score score(const PetRecord& pet);       // optional; for `best`, `near` and `countAbove`
//     };
//
// New types and new members need nothing else; for other changes see Upgrades.cpp.
template <class Record> struct Shelf;

// The owner of a record: as its Shelf says, or its userId, or else this player.
template <class Record> Id ownerOf(const Record& record, const Id& player) {
    if constexpr (requires { Shelf<Record>::owner(record); })
        return Shelf<Record>::owner(record);
    else if constexpr (requires { record.userId; })
        return record.userId;
    else
        return player;
}

// What records are ranked by. A record without a score is not ranked.
using Score = std::optional<std::int64_t>;

// All records of all players. Each read takes an index, and none returns everybody's records: what a request
// costs must not grow with the number of accounts, so no owner or mark may be shared by all of them.
//
// A record with a `passTime(record, seconds)` function is loaded with the time since it was saved added to
// its timers. Reading a damaged record throws Damaged.
class Storage {
public:
    // One request's changes: all or none. Its beginning sets the time that `now` returns.
    class Transaction {
    public:
        Transaction(Storage& storage, const common::Clock& clock);
        void commit();

    private:
        Storage& storage_;
        Database::Transaction transaction_;
    };

    // Throws std::runtime_error, with what to do about it, for a file that is damaged, lost or too new.
    explicit Storage(const std::filesystem::path& file);

    // The time of the current request. It never runs backwards and never stands still: after the device's
    // clock was set back, it stays ahead of it.
    std::int64_t now() const { return static_cast<std::int64_t>(time_); }

    template <class Record> std::optional<Record> find(const Id& owner, const Id& key = {}) {
        std::vector<Record> found;
        read(kindOf<Record>, owner, key, appendTo(found));
        return found.empty() ? std::nullopt : std::optional(std::move(found[0]));
    }

    template <class Record> std::vector<Record> all(const Id& owner) {
        std::vector<Record> found;
        readAll(kindOf<Record>, owner, appendTo(found));
        return found;
    }

    // All records with this mark, whoever owns them.
    template <class Record> std::vector<Record> marked(const std::string& mark) {
        std::vector<Record> found;
        readMarked(kindOf<Record>, mark, appendTo(found));
        return found;
    }

    // The highest scores of all owners, best first.
    template <class Record> std::vector<Record> best(int most) { return near<Record>(INT64_MAX, most); }

    // The records nearest to a score, best first: up to `mostEachWay` above it, and as many from it down.
    template <class Record> std::vector<Record> near(std::int64_t score, int mostEachWay) {
        std::vector<Record> found;
        readNear(kindOf<Record>, score, mostEachWay, appendTo(found));
        return found;
    }

    // How many records have a higher score; a rank is this plus one. Without a score: how many are ranked.
    template <class Record> std::int64_t countAbove(std::int64_t score = INT64_MIN) {
        return tallyAbove(kindOf<Record>, score);
    }

    template <class Record> void save(const Id& owner, const Record& record) {
        std::string mark;
        Score score;
        if constexpr (requires { Shelf<Record>::mark(record); }) mark = Shelf<Record>::mark(record);
        if constexpr (requires { Shelf<Record>::score(record); }) score = Shelf<Record>::score(record);
        write(kindOf<Record>, owner, Shelf<Record>::key(record), mark, score, common::toText(record));
    }

    template <class Record> void remove(const Id& owner, const Record& record) {
        erase(kindOf<Record>, owner, Shelf<Record>::key(record));
    }

    // Within a transaction: if `work` throws a Refusal, its changes alone are undone.
    void allOrNothing(const std::function<void()>& work);

    // 1, 2, 3 .. for each name; the first comes after `from`.
    std::int64_t nextId(std::string_view name, std::int64_t from = 0);
    // 0 until it is set.
    std::int64_t counter(std::string_view name);
    void setCounter(std::string_view name, std::int64_t value);

    // Replaces the copy beside the file, if every page and every record can be read. Must not be called in a
    // transaction.
    void keepSoundCopy();
    // For whoever runs the game: what is damaged, and how to go back to the copy.
    std::string explain(const Damaged& damage) const;

private:
    using Found = std::function<void(int age, const nlohmann::json& body)>;

    // Every type that the program stores is known before main() begins, so that all records can be checked.
    static std::string_view registerKind(std::string_view kind, const common::Schema& schema);
    template <class Record>
    static inline const std::string_view kindOf =
        registerKind(Shelf<Record>::KIND, common::schemaOf<Record>());

    template <class Record> static Found appendTo(std::vector<Record>& records) {
        return [&records](int age, const nlohmann::json& body) {
            Record& record = records.emplace_back();
            common::readValue(&record, common::schemaOf<Record>(), body);
            if constexpr (requires { passTime(record, age); }) passTime(record, age);
        };
    }

    void select(const char* sql, std::initializer_list<Database::Value> values, const Found& found);
    void read(std::string_view kind, const Id& owner, const Id& key, const Found& found);
    void readAll(std::string_view kind, const Id& owner, const Found& found);
    void readMarked(std::string_view kind, std::string_view mark, const Found& found);
    void readNear(std::string_view kind, std::int64_t score, int most, const Found& found);
    std::int64_t tallyAbove(std::string_view kind, std::int64_t score);
    void write(std::string_view kind, const Id& owner, const Id& key, std::string_view mark, Score score,
               const std::string& body);
    void erase(std::string_view kind, const Id& owner, const Id& key);
    void checkPages();
    void follow(const common::Clock& clock);

    Database database_;
    double time_ = 0;
    std::int64_t lead_ = 0;        // of `time_` over the device's clock
    std::optional<double> uptime_; // of the clock when `time_` was set
};

}
