#include "server/core/Database.h"
#include "common/Log.h"
#include <sqlite3.h>
#include <stdexcept>

namespace server {
namespace {

// Resets a statement at the end of its scope.
struct Reset {
    sqlite3_stmt* statement;
    ~Reset() { sqlite3_reset(statement); }
};

}

Database::Database(const std::filesystem::path& file) {
    if (sqlite3_open(file.c_str(), &database_) != SQLITE_OK) {
        const std::string why = sqlite3_errmsg(database_);
        sqlite3_close(database_);
        throw std::runtime_error("cannot open " + file.string() + ": " + why);
    }
    sqlite3_busy_timeout(database_, 5000);
    run("PRAGMA journal_mode = WAL", {}, [](Row) {});
    // Each commit reaches the disk before its answer leaves.
    run("PRAGMA synchronous = FULL");
}

Database::~Database() {
    for (const auto& entry : statements_) sqlite3_finalize(entry.second);
    sqlite3_close(database_);
}

sqlite3_stmt* Database::prepare(const char* sql) {
    sqlite3_stmt*& statement = statements_[sql];
    if (!statement && sqlite3_prepare_v2(database_, sql, -1, &statement, nullptr) != SQLITE_OK) fail(sql);
    return statement;
}

void Database::fail(const char* sql) const {
    const std::string file = sqlite3_db_filename(database_, nullptr);
    throw std::runtime_error(file + ": " + sqlite3_errmsg(database_) + " (" + sql + ")");
}

void Database::run(const char* sql, std::initializer_list<Value> values,
                   const std::function<void(Row)>& found) {
    const Reset use{prepare(sql)};
    int place = 0;
    for (const Value& value : values) {
        ++place;
        if (const auto* number = std::get_if<std::int64_t>(&value)) {
            sqlite3_bind_int64(use.statement, place, *number);
            continue;
        }
        const auto text = std::get<std::string_view>(value);
        sqlite3_bind_text(use.statement, place, text.data(), static_cast<int>(text.size()), SQLITE_TRANSIENT);
    }
    int result = SQLITE_ROW;
    while ((result = sqlite3_step(use.statement)) == SQLITE_ROW)
        if (found) found(Row(use.statement));
    if (result != SQLITE_DONE) fail(sql);
}

std::int64_t Database::Row::number(int column) const { return sqlite3_column_int64(statement_, column); }

std::string_view Database::Row::text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return {text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))};
}

Transaction::~Transaction() {
    if (!open_) return;
    try {
        database_.run("ROLLBACK");
    } catch (const std::exception& error) {
        common::log(std::string("server: ") + error.what());
    }
}

void Transaction::commit() {
    database_.run("COMMIT");
    open_ = false;
}

}
