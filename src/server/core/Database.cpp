/*
 * Runs SQL on one SQLite connection. `run` takes a compiled statement from `prepare`, binds the
 * values, hands over the rows one by one and resets the statement for its next use; `number` and
 * `Transaction` build on it, while scripts go straight to SQLite. Failures end in `fail`, which
 * turns SQLite's error code into an exception that callers can tell apart.
 */
#include "server/core/Database.h"

#include "common/Log.h"

#include <sqlite3.h>

namespace server {
namespace {

// Resets a statement at the end of its scope.
struct Reset {
    sqlite3_stmt* statement;
    ~Reset() { sqlite3_reset(statement); }
};

// SQLite counts places from 1. An empty view may hold a null pointer, which SQLite would bind as
// NULL, so it gets "" instead.
void bind(sqlite3_stmt* statement, int place, const Database::Value& value) {
    if (const auto* number = std::get_if<std::int64_t>(&value))
        sqlite3_bind_int64(statement, place, *number);
    else if (const auto* text = std::get_if<std::string_view>(&value))
        sqlite3_bind_text(statement, place, text->empty() ? "" : text->data(), static_cast<int>(text->size()),
                          SQLITE_TRANSIENT);
    else
        sqlite3_bind_null(statement, place);
}

}

std::string shellWord(const std::filesystem::path& path) {
    std::string word = "'";
    // A quote can't stand inside single quotes, so it closes them, adds an escaped one and opens
    // them again: it's becomes 'it'\''s'.
    for (const char letter : path.string()) word += letter == '\'' ? "'\\''" : std::string(1, letter);
    return word + "'";
}

// `statements_` is declared after `database_` and so destroyed first: sqlite3_close refuses while
// a statement is left.
void Database::Close::operator()(sqlite3* database) const { sqlite3_close(database); }
void Database::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::filesystem::path& file)
    : file_(file) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    // A failed open usually leaves a handle too. It is owned before the check, so that `fail` can
    // read its message and it is closed when the constructor throws.
    database_.reset(opened);
    if (result != SQLITE_OK) fail("open");
    sqlite3_busy_timeout(opened, 5000);
    // Each commit reaches the disk before its answer leaves.
    runScript("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
    // Up to 128 MB, as far as the file has them. The usual 2 MB hold the pages of two hundred new accounts.
    runScript("PRAGMA cache_size = -131072");
}

sqlite3_stmt* Database::prepare(const char* sql) {
    // SQL that fails to compile leaves an empty entry, so the next call tries again.
    auto& statement = statements_[sql];
    if (statement) return statement.get();
    sqlite3_stmt* prepared = nullptr;
    if (sqlite3_prepare_v2(database_.get(), sql, -1, &prepared, nullptr) != SQLITE_OK) fail(sql);
    statement.reset(prepared);
    return prepared;
}

void Database::fail(std::string_view sql) const {
    // SQLite calls only some of the ways to run out of room "full"; the others are I/O errors.
    const bool hadNoRoom = errno == ENOSPC || errno == EDQUOT || errno == EFBIG;
    // Code and message are taken before `Reset` runs, as later SQLite calls may overwrite them.
    const int code = sqlite3_errcode(database_.get());
    const std::string why = sqlite3_errmsg(database_.get());
    if (code == SQLITE_FULL || (hadNoRoom && (code == SQLITE_IOERR || code == SQLITE_CANTOPEN)))
        throw DiskFull("the disk is full: there is no room for " + file_.string());
    if (code == SQLITE_READONLY || code == SQLITE_CANTOPEN) {
        const std::string folder = " " + shellWord(file_.parent_path());
        throw std::runtime_error(file_.string() +
                                 " can't be written. To make it yours again, end the game and run: "
                                 "sudo chown -R $USER" +
                                 folder + " && chmod -R u+rwX" + folder);
    }
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw Damaged(why);
    throw std::runtime_error(file_.string() + ": " + why + " (" + std::string(sql.substr(0, 80)) + ")");
}

void Database::run(const char* sql, std::initializer_list<Value> values,
                   const std::function<void(Row)>& found) {
    errno = 0;
    const Reset use{prepare(sql)};
    int place = 0;
    for (const Value& value : values) bind(use.statement, ++place, value);
    int result = SQLITE_ROW;
    // `found` must not run the same literal again: it would get this very statement, halfway
    // through its rows.
    while ((result = sqlite3_step(use.statement)) == SQLITE_ROW)
        if (found) found(Row(use.statement));
    if (result != SQLITE_DONE) fail(sql);
}

std::int64_t Database::number(const char* sql, std::initializer_list<Value> values) {
    std::int64_t number = 0;
    // A NULL, such as the sum of no rows, gives 0 as well.
    run(sql, values, [&](Row row) { number = row.number(0); });
    return number;
}

void Database::runScript(const std::string& statements) {
    errno = 0;
    if (sqlite3_exec(database_.get(), statements.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        fail(statements);
}

std::int64_t Database::Row::number(int column) const { return sqlite3_column_int64(statement_, column); }

std::string_view Database::Row::text(int column) const {
    // The text is asked for before its size, since this may convert the value and change the byte
    // count.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return {text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))};
}

Database::Transaction::Transaction(Database& database)
    : database_(database) {
    // Takes the write lock at once, so that waiting for another writer happens here and not
    // halfway through the work.
    database_.run("BEGIN IMMEDIATE");
}

Database::Transaction::~Transaction() {
    // Committed, or rolled back by SQLite itself after an error.
    if (sqlite3_get_autocommit(database_.database_.get())) return;
    // An exception that left this destructor would end the program.
    try {
        database_.run("ROLLBACK");
    } catch (const std::exception& error) {
        common::log(std::string("server: ") + error.what());
    }
}

void Database::Transaction::commit() { database_.run("COMMIT"); }

}
