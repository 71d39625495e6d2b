#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The SQLite file with all server data. A commit survives a killed process and a power failure.
class Database {
public:
    using Value = std::variant<std::int64_t, std::string_view>;

    // One found row; its texts last until the next one.
    class Row {
    public:
        explicit Row(sqlite3_stmt* statement)
            : statement_(statement) {}
        std::int64_t number(int column) const;
        std::string_view text(int column) const;

    private:
        sqlite3_stmt* statement_;
    };

    explicit Database(const std::filesystem::path& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    void run(const char* sql, std::initializer_list<Value> values = {},
             const std::function<void(Row)>& found = {});

private:
    sqlite3_stmt* prepare(const char* sql);
    [[noreturn]] void fail(const char* sql) const;

    sqlite3* database_ = nullptr;
    std::map<const char*, sqlite3_stmt*> statements_; // by the address of their SQL text
};

// Rolls back unless it was committed.
class Transaction {
public:
    explicit Transaction(Database& database)
        : database_(database) {
        database_.run("BEGIN IMMEDIATE");
    }
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    void commit();

private:
    Database& database_;
    bool open_ = true;
};

}
