// What holds for every request. The endpoints come from the server's tables and the names of their parameters
// from its sources, so a new feature is covered as soon as it is there.
#include "Player.h"
#include "common/Log.h"
#include "server/core/Feature.h"

#include <sqlite3.h>

#include <csignal>
#include <fstream>
#include <set>
#include <sys/wait.h>

namespace {

// Copies the endpoints of all features into one list.
std::vector<server::Endpoint> endpoints() {
    std::vector<server::Endpoint> all;
    for (const server::Feature* feature : server::features())
        all.insert(all.end(), feature->endpoints.begin(), feature->endpoints.end());
    return all;
}

// Splits each source at its quotation marks: code and quoted text alternate, and a text counts if
// the code before it ends with one of the reading calls. From call.id("petId") it takes petId. The
// path is relative, so the tests must run in the project's root. The set removes duplicates and
// fixes the order, which keeps the seeded guesses repeatable.
std::vector<std::string> parameterNames() {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src/server")) {
        std::ifstream source(file.path());
        for (std::string code, text; getline(source, code, '"') && getline(source, text, '"');)
            for (const char* read : {"call.text(", "call.id(", "call.ids(", "call.number("})
                if (code.ends_with(read)) names.insert(text);
    }
    // The login key isn't guessed. EveryEndpoint::ask() keeps the player's current one up to date.
    names.erase("loginKey");
    return {names.begin(), names.end()};
}

bool isCommit(sqlite3_stmt* statement) { return sqlite3_sql(statement) == std::string_view("COMMIT"); }

// Hears of each SQL statement of the databases that are opened while it lives.
struct SqlWatch {
    // Static, because SQLite calls attach() without any object. So there can be only one watch at
    // a time.
    static inline std::function<void(sqlite3_stmt*)> onStart, onEnd;
    static inline int commits = 0;

    // SQLite calls this for each connection that is opened after the registration.
    static int attach(sqlite3* database, char**, const void*) {
        const auto hear = [](unsigned event, void*, void* statement, void*) {
            const auto& listener = event == SQLITE_TRACE_STMT ? onStart : onEnd;
            // Counted only when the statement starts; its end is reported too and would count the
            // same commit twice.
            commits += event == SQLITE_TRACE_STMT && isCommit(static_cast<sqlite3_stmt*>(statement));
            if (listener) listener(static_cast<sqlite3_stmt*>(statement));
            return 0;
        };
        return sqlite3_trace_v2(database, SQLITE_TRACE_STMT | SQLITE_TRACE_PROFILE, hear, nullptr);
    }
    // SQLite declares the parameter as a function without arguments but calls it with those of
    // attach(), hence the cast.
    SqlWatch() { sqlite3_auto_extension(reinterpret_cast<void (*)()>(attach)); }
    ~SqlWatch() {
        sqlite3_reset_auto_extension();
        // The listeners may refer to local variables of a test that has ended.
        onStart = onEnd = nullptr;
    }
};

// SqlWatch is the first base, so it is constructed before ServerTest and destroyed after it.
// Connections that the fixture opens are therefore heard from their first statement on.
struct EveryEndpoint : SqlWatch, ServerTest {
    EveryEndpoint() {
        common::setLogSink([this](std::string_view line) { log.emplace_back(line); });
        learnValues(player.begin(VETERAN));
    }
    // The sink holds a pointer to this object and must go before the log does.
    ~EveryEndpoint() override { common::setLogSink({}); }

    // Collects the numbers of the farm by the name they stand under, at any depth: {"pets":
    // [{"petId": 3}]} adds "3" to the values of petId.
    void learnValues(const json& farm) {
        for (const auto& [name, value] : farm.items()) {
            if (value.is_structured()) learnValues(value);
            if (value.is_number()) values[name].push_back(value.dump());
        }
    }
    // The list must not be empty, as its size is the divisor.
    template <class List> std::string pick(const List& list) { return list[random() % std::size(list)]; }

    // Parameters with values that the player's farm has under the same names: some of these requests succeed.
    Player::Parameters guess(const server::Endpoint& endpoint) {
        // The sender's parameters come first. RefusesNonsenseAndHarmsNobody skips the first four
        // by their position, so keep them in front.
        Player::Parameters parameters = {
            {"secretKey", player.secretKey}, {"userId", player.userId}, {"farmId", "1"}};
        if (!endpoint.player.empty()) parameters.emplace_back(endpoint.player, player.userId);
        const std::string others[] = {"0", "1", "2", "101", player.userId};
        for (const std::string& name : names)
            if (!std::ranges::count(parameters, name, &Player::Parameters::value_type::first))
                parameters.emplace_back(name, values.contains(name) ? pick(values[name]) : pick(others));
        return parameters;
    }
    json ask(const server::Endpoint& endpoint, const Player::Parameters& parameters) {
        // Counts anew for each request. With two commits, a process killed between them would
        // leave the first half stored.
        commits = 0;
        const json answer = player.ask(std::string(endpoint.name), parameters);
        EXPECT_LE(commits, 1) << endpoint.name << " could be killed halfway";
        // An answer may bring a new login key, which the next request needs; otherwise the old one
        // stays.
        player.loginKey = answer.value("loginKey", player.loginKey);
        return answer;
    }

    // Reads through a connection of its own, so it sees only what has been committed.
    std::size_t digestOfRecords() {
        std::string all;
        database.run("SELECT body FROM record", {}, [&](auto row) { all += row.text(0); });
        return std::hash<std::string>()(all);
    }

    // Runs a copy of this process until it is killed or done. True when it was killed.
    static bool isKilledIn(const std::function<void()>& work) {
        const pid_t child = fork();
        if (child == 0) {
            work();
            // Leaves without running destructors, which would otherwise clean up what the parent
            // process still uses.
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        // An exit code of 1 is neither of the two, so a child that reports trouble that way fails
        // the test here.
        EXPECT_TRUE(status == 0 || WTERMSIG(status) == SIGKILL) << status;
        return status != 0;
    }

    static constexpr int GUESSES = 25;
    const std::vector<std::string> names = parameterNames();
    std::map<std::string, std::vector<std::string>> values;
    // A fixed seed makes each run send the same guesses. A forked child works on a copy and
    // doesn't advance the parent's.
    std::mt19937 random{11};
    std::vector<std::string> log;
    server::Database database{folder.path / "farms.db"};
};

TEST_F(EveryEndpoint, KilledBeforeItsEndLeavesNoTrace) {
    // Strikes just before the commit, when all the work of a request is done but nothing of it is
    // stored. A rollback to the savepoint marks the request as refused until the next transaction
    // begins; such a commit may pass.
    const auto dieAtCommit = [](sqlite3_stmt* statement) {
        static bool isRefused = false; // undone: only the news for the player are committed
        const std::string_view sql = sqlite3_sql(statement);
        isRefused = sql == "ROLLBACK TO part" || (isRefused && sql != "BEGIN IMMEDIATE");
        if (isCommit(statement) && !isRefused) raise(SIGKILL);
    };
    std::size_t killed = 0;
    for (const server::Endpoint& endpoint : endpoints()) {
        const std::size_t before = digestOfRecords();
        // The refusals on the way to the first success must leave no trace either.
        killed += isKilledIn([&] {
            // Set in the child only, so the parent's own statements don't kill it.
            onStart = dieAtCommit;
            for (int i = 0; i < GUESSES; ++i)
                if (ask(endpoint, guess(endpoint))["state"] != "error") _exit(1); // answered, but not stored
        });
        EXPECT_EQ(digestOfRecords(), before) << endpoint.name;
    }
    RecordProperty("killed", std::to_string(killed) + " of " + std::to_string(endpoints().size()));
    // Guards against passing by accident: if hardly any guess succeeded, hardly any request would
    // have been killed. Of 60 endpoints, 20 must get that far.
    EXPECT_GE(killed, endpoints().size() / 3);
    EXPECT_EQ(player.login()["state"], "ok");
}

TEST_F(EveryEndpoint, RefusesNonsenseAndHarmsNobody) {
    // Among them are a number too large for 64 bits, a quote for the SQL, a line break for the log
    // and 3000 open brackets for a recursive parser. The last one needs its length, as it begins
    // with a zero byte.
    const std::string NONSENSE[] = {
        "",  "0", "1",     "-1",       "101",   "99999999999999999999", "1e9",
        "x", "'", "あ\n%", "1,2,,\"]", "empty", std::string(3000, '['), std::string("\0\xff", 2)};
    for (const server::Endpoint& endpoint : endpoints()) {
        for (int i = 0; i < GUESSES; ++i) {
            Player::Parameters parameters = guess(endpoint);
            // Most of them keep the sender, to get past the login check.
            for (std::size_t m = i % 5 == 0 ? 0 : 4; m < parameters.size(); ++m)
                if (random() % 3 == 0) parameters[m].second = pick(NONSENSE);
            const json answer = ask(endpoint, parameters);
            EXPECT_TRUE(answer["state"] == "ok" || !answer.value("error", "").empty()) << answer;
        }
    }
    // A valid encrypted request of which one random byte is replaced each time. It must be
    // answered or rejected as a bad request, but not end in a server error.
    const std::string request = "p=" + server.keys().requestCipher().encrypt("userId=1");
    for (int i = 0; i < 3000; ++i) {
        std::string damaged = request;
        damaged[random() % damaged.size()] = static_cast<char>(random());
        const auto response = server.answer({"/bathPet.php", i % 2 ? damaged : "", damaged});
        EXPECT_TRUE(response.status == 400 || response.status == 200);
    }
    server.keepSoundCopy(); // logs a record that was stored in a form that can't be read
    for (const std::string& line : log) {
        const std::string unwanted[] = {" failed: ", " is damaged: ", "\n", player.secretKey,
                                        player.loginKey};
        for (const std::string& text : unwanted) EXPECT_EQ(line.find(text), std::string::npos) << line;
    }
    EXPECT_EQ(player.login()["state"], "ok");
}

TEST_F(EveryEndpoint, NeverWalksOverAllAccounts) {
    // Each of the others has one record of every kind that the veteran has. A walk takes 3 steps a row or
    // more.
    constexpr std::int64_t OTHERS = 2000, MOST_STEPS = 3 * OTHERS;
    // Fills in the accounts 1002 to 3001 with copies of the veteran's records and puts their own
    // number in place of 1001, so that lookups by owner or mark find one account.
    database.run(
        "WITH RECURSIVE other (id) AS (SELECT 1002 UNION ALL SELECT id + 1 FROM other LIMIT ?) "
        "INSERT INTO record SELECT kind, id, key, iif(kind = 'user', '', replace(mark, 1001, id)), savedAt, "
        "replace(body, ':1001', ':' || id), score "
        "FROM (SELECT * FROM record WHERE owner = '1001' GROUP BY kind), other",
        {OTHERS});
    // Moves the counter past the copied accounts, or the next new player would get a number that
    // is taken.
    database.run("UPDATE counter SET value = value + ? WHERE name = 'user'", {OTHERS});

    for (const server::Endpoint& endpoint : endpoints()) {
        int statements = 0;
        // Reading the counter with true also resets it, so each run of a statement is measured by
        // itself.
        onStart = [](sqlite3_stmt* statement) {
            sqlite3_stmt_status(statement, SQLITE_STMTSTATUS_VM_STEP, true);
        };
        onEnd = [&](sqlite3_stmt* statement) {
            ++statements;
            EXPECT_LT(sqlite3_stmt_status(statement, SQLITE_STMTSTATUS_VM_STEP, true), MOST_STEPS)
                << endpoint.name << ": " << sqlite3_sql(statement);
        };
        for (int i = 0; i < GUESSES; ++i) {
            statements = 0;
            const bool isOk = ask(endpoint, guess(endpoint))["state"] == "ok";
            // Catches the walk that the steps don't show: one cheap query for each account.
            EXPECT_LT(statements, OTHERS) << endpoint.name;
            if (isOk) break;
        }
        // The listener refers to variables of this round of the loop.
        onEnd = nullptr;
    }
}

}
