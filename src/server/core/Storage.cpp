/*
 * Stores records as JSON rows in one table, and the server's clock and other numbers in a table of
 * counters. Opening a file checks its pages, upgrades it and then loads the clock; each
 * transaction first moves that clock on, and its commit stores it with the changes. Reads pass
 * through `select`, which works out a record's age and checks its JSON before the typed templates
 * in the header get it. `keepSoundCopy` uses the same checks before it replaces the copy.
 */
#include "server/core/Storage.h"

#include "common/Disk.h"
#include "common/Log.h"
#include "server/content/Check.h"
#include "server/core/Answer.h"
#include "server/core/Upgrades.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace server {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::json;

// These words are stored in the file, and a step in Upgrades.cpp writes "time" too, so renaming
// one loses its value.
constexpr std::string_view TIME = "time", LEAD = "lead of time"; // counters

std::map<std::string_view, const common::Schema*>& schemasByKind() {
    // Local to the function because kinds register before main() begins, when a global map might
    // not be constructed yet.
    static std::map<std::string_view, const common::Schema*> schemas;
    return schemas;
}

// `readValue` makes the best of any JSON, but a stored record has to be as it was written.
Json parseStrictly(std::string_view kind, std::string_view owner, std::string_view key,
                   std::string_view body) {
    const auto fail = [&](const std::string&) {
        throw Damaged("the record " + std::string(kind) + " " + std::string(key) + " of player " +
                      std::string(owner) + " can't be read");
    };
    // With `false`, broken JSON gives a discarded value instead of an exception. That is no
    // object, so the next line reports it.
    Json json = Json::parse(body, nullptr, false);
    if (!json.is_object()) fail({});
    const auto found = schemasByKind().find(kind);
    // A kind that no type has registered only has to be a JSON object.
    if (found == schemasByKind().end()) return json;
    const common::Schema& schema = *found->second;
    if (json.empty() && schema.members[0].schema->kind != common::Kind::OPTIONAL) fail({});
    checkForm(json, schema, "", fail);
    return json;
}

fs::path soundCopyOf(fs::path file) { return file.replace_extension(".sound.db"); }

std::string explainDamage(const fs::path& file, const Damaged& damage) {
    // `touch` lets `mv` succeed for a lost file. The * also moves SQLite's -wal and -shm files
    // away, which must not meet the copy; farm.sound.db doesn't match farm.db*.
    const std::string name = file.filename(), what = file.string() + " is damaged: " + damage.what() + ". ";
    if (!fs::exists(soundCopyOf(file))) return what + "There is no copy of it yet.";
    return what + "To go back to the last sound copy, end the game and run: cd " +
           shellWord(file.parent_path()) + " && touch " + name + " && mv " + name +
           "* \"$(mktemp -d damaged.XXX)\" && cp " + soundCopyOf(name).string() + " " + name;
}

// Throws for a lost file that has a copy: a new database in its place would soon replace the copy too.
const fs::path& unlessLost(const fs::path& file) {
    // Has to be looked at before SQLite opens the file, as opening creates a missing one. Without
    // a copy, an empty start is normal.
    const bool isEmpty = !fs::exists(file) || fs::is_empty(file);
    if (isEmpty && fs::exists(soundCopyOf(file))) throw Damaged("it is missing or empty");
    return file;
}

}

std::string_view Storage::registerKind(std::string_view kind, const common::Schema& schema) {
    // `emplace` keeps an earlier entry, so a second type with the same kind finds a foreign schema
    // here.
    if (schemasByKind().emplace(kind, &schema).first->second != &schema)
        throw std::logic_error("two types of records are stored as " + std::string(kind));
    return kind;
}

Storage::Storage(const fs::path& file) try
    : database_(unlessLost(file)) {
    // Pages are checked before an upgrade writes to them, and the upgrade creates the table that
    // `counter` reads.
    checkPages();
    upgrade(database_);
    time_ = static_cast<double>(counter(TIME));
    lead_ = counter(LEAD);
} catch (const Damaged& damage) {
    throw std::runtime_error(explainDamage(file, damage));
}

// --- Time

Storage::Transaction::Transaction(Storage& storage, const common::Clock& clock)
    : storage_(storage)
    , transaction_(storage.database_) {
    storage.follow(clock);
}

void Storage::Transaction::commit() {
    // Stored together with the records, so that after a restart the time doesn't begin before
    // their `savedAt`.
    storage_.setCounter(TIME, storage_.now());
    storage_.setCounter(LEAD, storage_.lead_);
    transaction_.commit();
}

void Storage::follow(const common::Clock& clock) {
    const double uptime = clock.uptime(), device = clock.now();
    // The stored time plus the uptime passed since; the first call after a start adds nothing.
    // With time 1000, lead 0 and 10 seconds passed, `earliest` is 1010. If the device now says
    // 710, `behind` is 300, the lead becomes 300 and the time 1010.
    const double earliest = time_ + uptime - uptime_.value_or(uptime);
    const double behind = earliest - (device + static_cast<double>(lead_));
    if (behind > 1) lead_ += std::llround(behind); // less is the jitter between two clocks
    time_ = std::max(time_, device + static_cast<double>(lead_));
    uptime_ = uptime;
}

// --- Records. Without INDEXED BY, SQLite would walk all records of a kind, not take a small index.

void Storage::select(const char* sql, std::initializer_list<Database::Value> values, const Found& found) {
    database_.run(sql, values, [&](Database::Row row) {
        // The order of the table's columns, which SELECT * follows. The score was added later and
        // comes last.
        enum Column { KIND, OWNER, KEY, MARK, SAVED_AT, BODY };
        // A record from the future has age 0, and the upper limit keeps the age within an int.
        const auto age = std::clamp<std::int64_t>(now() - row.number(SAVED_AT), 0, 1 << 30);
        found(static_cast<int>(age),
              parseStrictly(row.text(KIND), row.text(OWNER), row.text(KEY), row.text(BODY)));
    });
}

void Storage::read(std::string_view kind, const Id& owner, const Id& key, const Found& found) {
    select("SELECT * FROM record WHERE kind = ? AND owner = ? AND key = ?", {kind, owner.text(), key.text()},
           found);
}

void Storage::readAll(std::string_view kind, const Id& owner, const Found& found) {
    // Keys sort as numbers, 2 before 10; those with equal numbers sort as text.
    select("SELECT * FROM record WHERE kind = ? AND owner = ? ORDER BY CAST(key AS INTEGER), key",
           {kind, owner.text()}, found);
}

void Storage::readMarked(std::string_view kind, std::string_view mark, const Found& found) {
    if (mark.empty()) return;
    // The index leaves out empty marks. SQLite accepts it only if the query rules them out too.
    select("SELECT * FROM record INDEXED BY marked WHERE kind = ? AND mark = ? AND mark <> ''", {kind, mark},
           found);
}

void Storage::readNear(std::string_view kind, std::int64_t score, int most, const Found& found) {
    const std::int64_t limit = std::max(most, 0); // for SQLite, a negative limit is none
    // The inner query takes the nearest scores above, the outer one turns them best first. With
    // scores 10, 8, 5 and 3, one each way around 5 gives 8 here and 5 below.
    select("SELECT * FROM (SELECT * FROM record INDEXED BY scored WHERE kind = ? AND score > ? "
           "ORDER BY score LIMIT ?) ORDER BY score DESC",
           {kind, score, limit}, found);
    select("SELECT * FROM record INDEXED BY scored WHERE kind = ? AND score <= ? ORDER BY score DESC LIMIT ?",
           {kind, score, limit}, found);
}

std::int64_t Storage::tallyAbove(std::string_view kind, std::int64_t score) {
    // Triggers keep the tally. For scores 5, 5 and 9, there are three above 4 and one above 5.
    return database_.number("SELECT sum(num) FROM tally WHERE kind = ? AND score > ?", {kind, score});
}

void Storage::write(std::string_view kind, const Id& owner, const Id& key, std::string_view mark, Score score,
                    const std::string& body) {
    // An upsert lets the update trigger move the record from its old score to the new one. INSERT
    // OR REPLACE would by default skip the delete trigger and leave the old score counted.
    database_.run("INSERT INTO record (kind, owner, key, mark, savedAt, body, score) "
                  "VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7) "
                  "ON CONFLICT DO UPDATE SET mark = ?4, savedAt = ?5, body = ?6, score = ?7",
                  {kind, owner.text(), key.text(), mark, now(), body, score ? *score : Database::Value()});
}

void Storage::erase(std::string_view kind, const Id& owner, const Id& key) {
    database_.run("DELETE FROM record WHERE kind = ? AND owner = ? AND key = ?",
                  {kind, owner.text(), key.text()});
}

void Storage::allOrNothing(const std::function<void()>& work) {
    database_.run("SAVEPOINT part");
    try {
        work();
    } catch (const Refusal&) { // any other failure ends the whole transaction
        // Rolling back to a savepoint leaves it open, so it has to be released as well.
        database_.run("ROLLBACK TO part");
        database_.run("RELEASE part");
        throw;
    }
    database_.run("RELEASE part");
}

// --- Counters

std::int64_t Storage::nextId(std::string_view name, std::int64_t from) {
    // With `from` 1000 the first id is 1001, then 1002; once the name exists, `from` has no
    // effect.
    return database_.number("INSERT INTO counter (name, value) VALUES (?, ? + 1) "
                            "ON CONFLICT DO UPDATE SET value = value + 1 RETURNING value",
                            {name, from});
}

std::int64_t Storage::counter(std::string_view name) {
    return database_.number("SELECT value FROM counter WHERE name = ?", {name});
}

void Storage::setCounter(std::string_view name, std::int64_t value) {
    // An unchanged value, as the lead mostly is, costs no write.
    database_.run("INSERT INTO counter (name, value) VALUES (?1, ?2) "
                  "ON CONFLICT DO UPDATE SET value = ?2 WHERE value <> ?2",
                  {name, value});
}

// --- The sound copy

void Storage::checkPages() {
    database_.run("PRAGMA integrity_check(1)", {}, [](Database::Row row) {
        if (row.text(0) != "ok") throw Damaged(common::inOneLine(std::string(row.text(0))));
    });
}

void Storage::keepSoundCopy() {
    checkPages();
    // The empty callback is enough: `select` parses each record and throws Damaged for a bad one.
    select("SELECT * FROM record", {}, [](int, const Json&) {});
    const fs::path copy = soundCopyOf(database_.file()), unfinished = copy.string() + ".part";
    // VACUUM INTO refuses a file that already has content, such as the rest of an interrupted run.
    fs::remove(unfinished);
    try {
        database_.run("VACUUM INTO ?", {unfinished.native()});
    } catch (const DiskFull&) {
        fs::remove(unfinished); // the farm needs the room
        throw;
    }
    // The data must be on the disk before the rename, or a power failure could leave an incomplete
    // file in place of the old copy.
    std::error_code error = common::syncToDisk(unfinished);
    if (!error) common::renameDurably(unfinished, copy, error);
    if (error) throw std::system_error(error, copy.string());
}

std::string Storage::explain(const Damaged& damage) const { return explainDamage(database_.file(), damage); }

}
