#pragma once
#include "common/Cipher.h"
#include "common/Clock.h"
#include "common/Disk.h"
#include "common/Id.h"

#include <filesystem>
#include <iosfwd>
#include <map>
#include <memory>
#include <mutex>

namespace server {

struct World;

inline constexpr std::size_t LONGEST_REQUEST = 1 << 20; // bytes of a query or a body

// An HTTP request.
struct Request {
    std::string path;  // "/bathPet.php"
    std::string query; // "p=.."; long ones come as the body
    std::string body;
};

struct Response {
    int status = 200;
    std::string body;
    double delay = 0;    // seconds until it is sent
    bool cutOff = false; // the connection breaks in the middle of it
};

// Injected faults, for tests.
struct Faults {
    int status = 0;       // of all answers: 503 for maintenance, 605 when the game is too old
    bool cutOff = false;  // answers break off after the request was carried out
    bool damaged = false; // answers are no JSON
    double delay = 0;     // seconds
};

// The game's server: it keeps every farm in a folder and answers the game's requests. Over HTTP it does so
// with a HttpListener.
class Server {
public:
    struct Options {
        std::filesystem::path dataFolder; // for farms and keys; made when missing
        std::filesystem::path contentFolder;
        common::Clock* clock = nullptr;    // one of its own when missing
        std::optional<unsigned> seed = {}; // of its random numbers, for runs that can be repeated
    };

    // Throws std::runtime_error when the folder is in use or its files are damaged.
    explicit Server(const Options& options);
    ~Server();

    // One transaction, committed or rolled back when this returns. Thread-safe.
    Response answer(const Request& request);

    // Copies the database if it is sound. The server does so itself at its start, once somebody has played.
    // Only logs a failure.
    void keepSoundCopy();

    struct Login {
        common::Id userId;
        std::string secretKey;
    };
    bool knows(const Login& login);
    // A new secret key for whoever logged in last; nothing when nobody has. For the game that has this server
    // inside: no request leads here.
    std::optional<Login> recoverLastLogin();

    const common::CipherKeys& keys() const { return keys_; }
    common::Clock& clock() { return clock_; }
    void setFaults(const Faults& faults);

    // The next new account starts as this plan says (model/Plan.h), past the tutorial. Takes JSON text or the
    // name of a file; throws std::invalid_argument for a mistake in it.
    void setPlan(const std::string& textOrFile);
    std::int64_t itemCount(const common::Id& userId, const common::Id& itemTypeId);

    // "plan FILE", "clock +3600", "status 503", "account 1001 block 3600" and the others that farmserver's
    // usage lists. False for a command that is unknown or can't be carried out; a mistake in a plan throws.
    bool command(const std::string& line);

private:
    struct Form {
        std::map<std::string, std::string, std::less<>> parameters;
        bool isEncrypted = false;
    };
    Form read(const std::string& text) const;
    Response answerPlain(const std::string& name, const Form& form) const;
    std::string run(const std::string& name, std::map<std::string, std::string, std::less<>> parameters);
    void startFeatures();
    bool setStatus(int status);
    bool setFault(const std::string& kind, std::istream& words);
    bool runCommand(const std::string& name, const common::Id& player, std::istream& words);

    common::FolderLock folderLock_;
    common::Clock ownClock_;
    common::Clock& clock_;
    common::CipherKeys keys_;
    std::mutex mutex_; // one request after the other
    Faults faults_;
    std::unique_ptr<World> world_;
};

}
