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

// The file in which the server keeps everything. What was committed outlives a killed process and a pulled
// plug.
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
    std::map<const char*, sqlite3_stmt*> statements_; // by the place of their text in the program
};

// Changes that count together or, without a commit, not at all.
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
