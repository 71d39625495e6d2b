#pragma once
#include "common/Cipher.h"
#include "common/Clock.h"
#include "common/Record.h"

#include <filesystem>
#include <functional>
#include <optional>

namespace engine {
class Files;
}

namespace Lanholm {

class SecretFiles;
class ServerReports;

// Stands in for Twitter. Nothing leaves this machine: its user, their tweets and their pictures are files in
// the folder "social", and a tweet gathers retweets as it ages. It signs its logins and reports retweets to
// the game server, which believes no others.
class LhTwitter {
public:
    // Its pages, which `showPage` shows in place of a browser.
    static constexpr const char* ADDRESS = "http://social.localhost/";
    // Called once, in a later frame.
    using Reply = std::function<void(const std::optional<std::string>& text)>;

    LhTwitter(const engine::Files& files, const SecretFiles& secretFiles, const common::Clock& clock,
              const common::CipherKeys& keys, const ServerReports& reports);

    // Asks the player. `done` is called also when they cancel; isLogin() tells which.
    void login(std::function<void()> done);
    void logout();
    bool isLogin() const { return !account_.token.empty(); }
    // Empty while logged out.
    std::string uid() const;
    std::string token() const { return account_.token; }
    std::string secret() const;

    void upload(const std::filesystem::path& file, Reply reply) const; // the media id, or nothing
    // {"ret": 1, "mentionId": "..."} or {"ret": 0}
    void tweet(const std::string& text, const std::optional<std::string>& mediaId, Reply reply) const;
    // {"ret": 1, "rtCount": 12} or {"ret": 0}
    void retweetCount(const std::string& tweetId, Reply reply) const;
    void showPage(const std::string& url) const;

    // For scripts and tests: the latest tweet has this count from now on.
    bool setRetweets(int count) const;

private:
    struct Account {
        std::string uid;
        std::string token; // empty while logged out

        template <class R>
        static constexpr common::Member MEMBERS[] = {
            common::member<&R::uid>("uid"),
            common::member<&R::token>("token"),
        };
    };
    void save(Account account);

    const engine::Files& files_;
    const SecretFiles& secretFiles_;
    const common::Clock& clock_;
    const common::CipherKeys keys_;
    const ServerReports& reports_;
    Account account_;
};

}
