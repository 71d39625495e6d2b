#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The file, or a record in it, can't be read.
struct Damaged : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct DiskFull : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Quotes a path for the shell, for messages that say which command to run.
std::string shellWord(const std::filesystem::path& path);

// The SQLite file with all server data. A commit survives a killed process and a power failure.
class Database {
public:
    using Value = std::variant<std::monostate, std::int64_t, std::string_view>; // std::monostate is NULL

    // A row that `run` has found. Its texts are valid only until `found` returns.
    class Row {
    public:
        explicit Row(sqlite3_stmt* statement)
            : statement_(statement) {}
        std::int64_t number(int column) const;
        std::string_view text(int column) const;

    private:
        sqlite3_stmt* statement_;
    };

    // Rolls back unless it was committed.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        Transaction(const Transaction&) = delete;
        Transaction& operator=(const Transaction&) = delete;

        void commit();

    private:
        Database& database_;
    };

    explicit Database(const std::filesystem::path& file);

    const std::filesystem::path& file() const { return file_; }

    // `sql` must be one statement and a string literal: its compiled form is kept under its address.
    void run(const char* sql, std::initializer_list<Value> values = {},
             const std::function<void(Row)>& found = {});
    // The first column of the last row; 0 without one.
    std::int64_t number(const char* sql, std::initializer_list<Value> values = {});
    void runScript(const std::string& statements);

private:
    struct Close {
        void operator()(sqlite3* database) const;
        void operator()(sqlite3_stmt* statement) const;
    };

    sqlite3_stmt* prepare(const char* sql);
    [[noreturn]] void fail(std::string_view sql) const;

    std::filesystem::path file_;
    std::unique_ptr<sqlite3, Close> database_;
    std::map<const char*, std::unique_ptr<sqlite3_stmt, Close>> statements_; // by the address of their text
};

}
