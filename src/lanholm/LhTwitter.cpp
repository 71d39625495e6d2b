/*
 * Simulates a social network on this machine: an account in a secret file, tweets in a JSON file
 * and uploaded media beside them. The usual path is `login`, then `upload` for a picture, then
 * `tweet` with the id it replied. `retweetCount` later works out a count from the tweet's age,
 * signs it and reports it to the server before it answers. Replies arrive through callbacks, after
 * the call that asked for them has returned or the server has responded.
 */
#include "lanholm/LhTwitter.h"

#include "common/Receipts.h"
#include "common/Url.h"
#include "common/wholeFiles.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "lanholm/SecretFiles.h"
#include "lanholm/ServerReports.h"
#include "lanholm/SystemScreen.h"

#include <algorithm>
#include <cmath>

namespace Lanholm {

using common::member;
using common::Receipt;

namespace {

constexpr const char *ACCOUNT_FILE = "social/account.dat", *TWEETS_FILE = "social/tweets.json";
constexpr const char* FAILED = R"({"ret": 0})";
constexpr const char* TITLE = "おためしSNS / Practice network";
constexpr const char* STAYS_HERE =
    "書いたものは、このコンピューターの外には出ません。\nNothing leaves this machine.";
constexpr const char* RETWEETS_GROW = "時間がたつと、ふえていきます。 / More come as time passes.";

struct Tweet {
    std::string id, author, text;
    std::optional<std::string> mediaId;
    std::int64_t time = 0;
    // When set, replaces the count that would follow from the age.
    std::optional<int> fixedRetweets = {};

    // Quickly at first, then ever more slowly: one after six minutes, ten after ten hours, forty in a week.
    int retweetsAt(std::int64_t now) const {
        constexpr double SECONDS_TO_FIRST = 6 * 60, MOST = 50;
        // A tweet dated in the future, as after the clock was set back, counts as new.
        const double age = std::max(0.0, double(now) - double(time));
        // The count is the root of the age in units of 360 seconds, rounded down: 1440 seconds
        // give the root of 4, so 2. The limit of 50 is reached after 900000 seconds, a little over
        // ten days.
        return fixedRetweets.value_or(int(std::min(MOST, std::sqrt(age / SECONDS_TO_FIRST))));
    }

    template <class R>
    static constexpr common::Member MEMBERS[] = {
        member<&R::id>("id"),     member<&R::author>("author"),
        member<&R::text>("text"), member<&R::mediaId>("mediaId"),
        member<&R::time>("time"), member<&R::fixedRetweets>("fixedRetweets"),
    };
};

// Twenty digits: no number type holds all such ids.
std::string newId() {
    std::string id = common::randomToken().substr(0, 20);
    // Maps each character to a digit from 1 to 9: 'a' is 97, 97 % 9 is 7, and '1' + 7 is '8'. With
    // no zeros, an id can't lose leading ones.
    for (char& letter : id) letter = char('1' + letter % 9);
    return id;
}

std::string mediaFile(const std::string& mediaId) { return "social/media/" + mediaId + ".gif"; }

std::vector<Tweet> tweetsIn(const engine::Files& files) {
    // Without a file the list is empty.
    return common::fromText<std::vector<Tweet>>(files.read(TWEETS_FILE).value_or("[]"));
}

std::optional<Tweet> findTweet(const engine::Files& files, const std::string& id) {
    for (const Tweet& tweet : tweetsIn(files))
        if (tweet.id == id) return tweet;
    return std::nullopt;
}

void replyLater(LhTwitter::Reply reply, std::optional<std::string> text) {
    // Posted even when the result is already known, so callers can rely on `reply` not running
    // inside their own call.
    engine::Engine::get().post([reply = std::move(reply), text = std::move(text)] { reply(text); });
}

}

LhTwitter::LhTwitter(const engine::Files& files, const SecretFiles& secretFiles, const common::Clock& clock,
                     const common::CipherKeys& keys, const ServerReports& reports)
    : files_(files)
    , secretFiles_(secretFiles)
    , clock_(clock)
    , keys_(keys)
    , reports_(reports)
    , account_(common::fromText<Account>(secretFiles.read(ACCOUNT_FILE).value_or("{}"))) {}

// --- The account

void LhTwitter::login(std::function<void()> done) {
    // Both buttons end in `choose`: logging in saves a fresh random token, cancelling saves an
    // empty one. `done` is called either way, so the caller has to ask for the login state itself.
    const auto screen = SystemScreen::show("social");
    screen->addText(TITLE, 13, 270);
    screen->addText("ログインしますか？ / Log in?", 20, 205);
    screen->addText(STAYS_HERE, 13, 140);
    const auto choose = [this, done = std::move(done), shown = screen.get()](const std::string& token) {
        // An existing uid is kept, so the player's earlier tweets still belong to the account.
        save({account_.uid.empty() ? newId() : account_.uid, token});
        engine::Engine::get().post(done);
        // Comes last, because removing the screen can free the button whose handler is running.
        // `done` is only posted above and runs once the screen is gone.
        shown->removeFromParent();
    };
    screen->addButton("social_cancel", "やめる / Cancel", {165, 60}, SystemScreen::GREY,
                      [choose] { choose(""); });
    screen->addButton("social_login", "ログイン / Log in", {315, 60}, SystemScreen::BLUE,
                      [choose] { choose(common::randomToken()); });
}

void LhTwitter::logout() {
    // Drops the token but keeps the uid for the next login.
    if (isLogin()) save({account_.uid, ""});
}

void LhTwitter::save(Account account) {
    account_ = std::move(account);
    secretFiles_.write(ACCOUNT_FILE, common::toText(account_));
}

std::string LhTwitter::uid() const { return isLogin() ? account_.uid : ""; }

std::string LhTwitter::secret() const {
    if (!isLogin()) return "";
    // Signs the uid together with the token, so the result changes with each new login.
    return Receipt::sign(keys_, Receipt::SOCIAL_NETWORK, common::loginText(uid(), token())).signature;
}

// --- Tweets

void LhTwitter::upload(const std::filesystem::path& file, Reply reply) const {
    // An unreadable file is treated like an empty one, and the upload fails.
    const std::string bytes = common::readFile(file).value_or("");
    const std::string id = newId();
    const bool isKept = isLogin() && !bytes.empty() && files_.write(mediaFile(id), bytes);
    replyLater(std::move(reply), isKept ? std::optional(id) : std::nullopt);
}

void LhTwitter::tweet(const std::string& text, const std::optional<std::string>& mediaId, Reply reply) const {
    std::vector<Tweet> tweets = tweetsIn(files_);
    // Appends to a copy in memory; the file changes only if the checks below pass. The newest
    // tweet is thus the last in the list, which `setRetweets` relies on.
    const std::string id = tweets.emplace_back(Tweet{newId(), uid(), text, mediaId, clock_.seconds()}).id;
    // The write stands last in the chain, so a tweet without a login or with unknown media isn't
    // stored.
    const bool isKept = isLogin() && (!mediaId || files_.exists(mediaFile(*mediaId))) &&
                        files_.write(TWEETS_FILE, common::toText(tweets));
    // The id consists of digits and needs no escaping in the JSON.
    replyLater(std::move(reply), isKept ? R"({"ret": 1, "mentionId": ")" + id + "\"}" : FAILED);
}

void LhTwitter::retweetCount(const std::string& tweetId, Reply reply) const {
    const std::optional<Tweet> found = findTweet(files_, tweetId);
    // A tweet by another account fails just like one that doesn't exist.
    if (!found || found->author != uid()) return replyLater(std::move(reply), FAILED);
    // Worked out once, because the signature, the query and the reply must agree on the number
    // even as time passes.
    const int retweets = found->retweetsAt(clock_.seconds());
    const std::string count = std::to_string(retweets);
    const Receipt report =
        Receipt::sign(keys_, Receipt::SOCIAL_NETWORK, common::retweetText(uid(), retweets));
    const std::string query =
        "twitterId=" + common::urlEncode(uid()) + "&count=" + count + "&signature=" + report.signature;
    // The player gets the count only after the server has accepted it, for example {"ret": 1,
    // "rtCount": 10}; a refusal gives the plain failure reply.
    reports_.send("reportRetweets.php", query, [count, reply = std::move(reply)](bool isAccepted) {
        reply(isAccepted ? R"({"ret": 1, "rtCount": )" + count + "}" : FAILED);
    });
}

bool LhTwitter::setRetweets(int count) const {
    std::vector<Tweet> tweets = tweetsIn(files_);
    if (tweets.empty()) return false;
    // Pins the newest tweet's count, whatever its age. It's stored with the tweet, so it also
    // holds after a restart.
    tweets.back().fixedRetweets = count;
    return files_.write(TWEETS_FILE, common::toText(tweets));
}

void LhTwitter::showPage(const std::string& url) const {
    // The id is what follows the last slash. Without a slash, rfind gives npos, npos + 1 wraps to
    // 0, and the whole text is looked up.
    const std::optional<Tweet> found = findTweet(files_, url.substr(url.rfind('/') + 1));
    const auto screen = SystemScreen::show("social");
    screen->addText(TITLE, 13, 290);
    screen->addText(found ? found->text : "見つかりません / Not found", 14, 215)->setId("social_tweet");
    if (found) {
        screen->addText(std::to_string(found->retweetsAt(clock_.seconds())) + " RT", 18, 168);
        screen->addText(RETWEETS_GROW, 11, 144);
    }
    screen->addText(STAYS_HERE, 12, 95);
    // The handler holds a plain pointer, so the screen isn't kept alive by its own button.
    screen->addButton("social_close", "とじる / Close", {240, 40}, SystemScreen::GREY,
                      [shown = screen.get()] { shown->removeFromParent(); });
}

}
