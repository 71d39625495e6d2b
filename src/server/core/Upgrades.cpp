#include "server/core/Upgrades.h"

namespace server {
namespace {

// A database of version N has been through the first N steps. Released steps never change.
//
// A new kind of record needs no step, nor does a new member: stored records get its default. Append a step
// when a stored member or an enum's word is renamed or dropped, or when old records need a mark or a score.
constexpr const char* STEPS[] = {
    // The first release had these tables and no version.
    R"(CREATE TABLE IF NOT EXISTS record (kind TEXT, owner TEXT, key TEXT, mark TEXT, savedAt INTEGER,
           body TEXT, PRIMARY KEY (kind, owner, key)) WITHOUT ROWID;
       CREATE INDEX IF NOT EXISTS marked ON record (kind, mark) WHERE mark <> '';
       CREATE TABLE IF NOT EXISTS counter (name TEXT PRIMARY KEY, value INTEGER);)",

    // Scores. The tally says how many records have each, so that a rank needs no walk over all players.
    R"(ALTER TABLE record ADD COLUMN score INTEGER;
       CREATE INDEX scored ON record (kind, score) WHERE score IS NOT NULL;
       CREATE TABLE tally (kind TEXT, score INTEGER, num INTEGER, PRIMARY KEY (kind, score)) WITHOUT ROWID;
       CREATE TRIGGER tallyInsert AFTER INSERT ON record WHEN new.score IS NOT NULL BEGIN
           INSERT INTO tally VALUES (new.kind, new.score, 1) ON CONFLICT DO UPDATE SET num = num + 1;
       END;
       CREATE TRIGGER tallyUpdate AFTER UPDATE OF score ON record WHEN new.score IS NOT old.score BEGIN
           UPDATE tally SET num = num - 1 WHERE kind = old.kind AND score = old.score;
           INSERT INTO tally SELECT new.kind, new.score, 1 WHERE new.score IS NOT NULL
               ON CONFLICT DO UPDATE SET num = num + 1;
       END;
       CREATE TRIGGER tallyDelete AFTER DELETE ON record WHEN old.score IS NOT NULL BEGIN
           UPDATE tally SET num = num - 1 WHERE kind = old.kind AND score = old.score;
       END;
       UPDATE record SET score = body ->> 'level' WHERE kind = 'user' AND
           iif(json_valid(body), body ->> 'tutorialDone' AND body ->> 'socialFriendOn', 0);)",

    // The server's own time, and who logged in last.
    R"(INSERT INTO counter SELECT 'time', savedAt FROM record ORDER BY savedAt DESC LIMIT 1;
       INSERT INTO counter SELECT 'last player', owner FROM record WHERE kind = 'account'
           ORDER BY savedAt DESC, CAST(owner AS INTEGER) DESC LIMIT 1;)",

    // A farm may be linked to a user "linked123" of the social network, who no longer exists. It is linked to
    // the user "123" instead, who can then move there.
    R"(UPDATE record SET mark = substr(mark, 7), body = json_set(body, '$.twitterId', substr(mark, 7))
           WHERE kind = 'twitter link' AND mark LIKE 'linked%' AND json_valid(body);)",
};

}

void upgrade(Database& database) {
    constexpr std::int64_t VERSION = std::size(STEPS);
    const std::int64_t found = database.number("PRAGMA user_version");
    if (found == VERSION) return;
    if (found < 0) throw Damaged("it has no version");
    if (found > VERSION)
        throw std::runtime_error(database.file().string() + " was written by a newer Lanholm (version " +
                                 std::to_string(found) + ", this one reads up to " + std::to_string(VERSION) +
                                 "). Update the game; the farm is untouched.");
    Database::Transaction transaction(database);
    for (std::int64_t step = found; step < VERSION; ++step) database.runScript(STEPS[step]);
    database.runScript("PRAGMA user_version = " + std::to_string(VERSION));
    transaction.commit();
}

}
