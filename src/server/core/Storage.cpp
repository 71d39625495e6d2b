#include "server/core/Storage.h"

namespace server {

Storage::Storage(const std::filesystem::path& file)
    : database_(file) {
    database_.run("CREATE TABLE IF NOT EXISTS record ("
                  "kind TEXT, owner TEXT, key TEXT, mark TEXT, savedAt INTEGER, body TEXT, "
                  "PRIMARY KEY (kind, owner, key)) WITHOUT ROWID");
    database_.run("CREATE INDEX IF NOT EXISTS marked ON record (kind, mark) WHERE mark <> ''");
    database_.run("CREATE TABLE IF NOT EXISTS counter (name TEXT PRIMARY KEY, value INTEGER)");
}

void Storage::deliver(Database::Row row, const Found& found) const {
    // The age is never negative, even when the clock was set back.
    const auto age = std::clamp<std::int64_t>(now - row.number(0), 0, 1 << 30);
    found(static_cast<int>(age), row.text(1));
}

void Storage::read(std::string_view kind, const Id& owner, const Id& key, const Found& found) {
    database_.run("SELECT savedAt, body FROM record WHERE kind = ? AND owner = ? AND key = ?",
                  {kind, owner.text(), key.text()}, [&](auto row) { deliver(row, found); });
}

void Storage::readAll(std::string_view kind, const Id& owner, const Found& found) {
    database_.run("SELECT savedAt, body FROM record WHERE kind = ? AND owner = ? "
                  "ORDER BY CAST(key AS INTEGER), key",
                  {kind, owner.text()}, [&](auto row) { deliver(row, found); });
}

void Storage::readMarked(std::string_view kind, std::string_view mark, const Found& found) {
    database_.run("SELECT savedAt, body FROM record WHERE kind = ? AND mark = ? AND mark <> ''", {kind, mark},
                  [&](auto row) { deliver(row, found); });
}

void Storage::write(std::string_view kind, const Id& owner, const Id& key, std::string_view mark,
                    const std::string& body) {
    database_.run(
        "INSERT OR REPLACE INTO record (kind, owner, key, mark, savedAt, body) VALUES (?, ?, ?, ?, ?, ?)",
        {kind, owner.text(), key.text(), mark, now, body});
}

void Storage::erase(std::string_view kind, const Id& owner, const Id& key) {
    database_.run("DELETE FROM record WHERE kind = ? AND owner = ? AND key = ?",
                  {kind, owner.text(), key.text()});
}

std::int64_t Storage::nextId(std::string_view name, std::int64_t from) {
    std::int64_t id = 0;
    database_.run("INSERT INTO counter (name, value) VALUES (?, ? + 1) "
                  "ON CONFLICT (name) DO UPDATE SET value = value + 1 RETURNING value",
                  {name, from}, [&](auto row) { id = row.number(0); });
    return id;
}

}
