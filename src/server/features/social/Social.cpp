// The link of an account to a social network, and the rewards of the retweet event.
#include "common/Receipts.h"
#include "common/records/types/Shop.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/model/Postbox.h"

namespace server {
namespace {

using namespace common;

struct TwitterLink {
    Id userId;
    std::string twitterId; // empty: unlinked
    int retweets = 0;      // of the promotion tweet, as the network last reported
    int rewardedUpTo = 0;  // the highest tier that was paid; it outlives the link

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::twitterId>("twitterId"),
        member<&R::retweets>("retweets"),
        member<&R::rewardedUpTo>("rewardedUpTo"),
    };
};

struct RetweetTier {
    int retweets = 0; // how many it takes; "inviteRewardList" has the gift under this id
    int amount = 1;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::retweets>("retweets"),
        member<&R::amount>("amount"),
    };
};

struct SocialSettings {
    static constexpr const char* FILE = "social.json";

    std::string sender, message;    // of a reward's letter
    std::vector<RetweetTier> tiers; // ascending

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::sender>("sender"),
        member<&R::message>("message"),
        member<&R::tiers>("tiers"),
    };
};

}

template <> struct Shelf<TwitterLink> {
    static constexpr std::string_view KIND = "twitter link";
    static Id key(const TwitterLink&) { return {}; }
    static std::string mark(const TwitterLink& link) { return link.twitterId; }
};

namespace {

void checkSignature(const Call& call, const Receipt& receipt) {
    if (!receipt.isSignedBy(call.world.keys, Receipt::SOCIAL_NETWORK))
        throw Refusal{ARGUMENT, "the network hasn't signed it"};
}

// Only the network can make the secret that belongs to a user and a token.
void checkLogin(const Call& call, const std::string& twitterId) {
    checkSignature(call, {loginText(twitterId, call.text("token")), call.text("secret")});
}

TwitterLink linkOfPlayer(Call& call) {
    return call.storage.find<TwitterLink>(call.player).value_or(TwitterLink{call.player});
}

// A removed account holds no link.
std::optional<TwitterLink> findLink(Call& call, const std::string& twitterId) {
    for (const TwitterLink& link : call.storage.marked<TwitterLink>(twitterId)) {
        const auto account = call.storage.find<AccountRecord>(link.userId);
        if (account && !isRemoved(*account)) return link;
    }
    return std::nullopt;
}

void setLink(Call& call, const std::string& twitterId) {
    call.storage.save(call.player, TwitterLink{call.player, twitterId, 0, linkOfPlayer(call).rewardedUpTo});
}

void registerTwitter(Call& call) {
    const std::string twitterId = call.text("twitterId");
    checkLogin(call, twitterId);
    const auto link = findLink(call, twitterId);
    if (!link) setLink(call, twitterId);
    call.answer.set("result", link && link->userId != call.player ? "already exists" : "success");
}

void unregisterTwitter(Call& call) { setLink(call, ""); }

// Only the digest of the old secret key is known, so the account gets a new one. The farm that the player
// leaves is linked, too: logging out and in leads back to it.
void connectAccountByTwitterId(Call& call) {
    const std::string twitterId = call.text("twitterId");
    checkLogin(call, twitterId);
    const auto link = findLink(call, twitterId);
    if (!link) throw Refusal{USER_NOT_REGISTERED};
    auto account = call.storage.find<AccountRecord>(link->userId).value();
    call.answer.set("userId", link->userId);
    call.answer.set("key", renewSecretKey(account));
    call.storage.save(link->userId, account);
    setLink(call, twitterId);
}

// Sent by the network, not by the game.
void reportRetweets(Call& call) {
    const std::string twitterId = call.text("twitterId");
    const int count = call.number("count");
    checkSignature(call, {retweetText(twitterId, count), call.text("signature")});
    for (TwitterLink link : call.storage.marked<TwitterLink>(twitterId)) {
        link.retweets = count;
        call.storage.save(link.userId, link);
    }
}

// The count that the game sends is not believed.
void rewardRetweet(Call& call) {
    TwitterLink link = linkOfPlayer(call);
    checkLogin(call, link.twitterId);
    const auto& settings = call.settings<SocialSettings>();
    for (const RetweetTier& tier : settings.tiers) {
        const InviteReward* entry = call.data.inviteRewardList.find(tier.retweets);
        if (!entry || tier.retweets <= link.rewardedUpTo || tier.retweets > link.retweets) continue;
        const InviteGift& gift = entry->reward;
        const Attr kind = gift.type == Attr::ITEM || gift.type == Attr::PET ? gift.type : Attr::DECO;
        post(call, call.player,
             {settings.sender, settings.message, attachmentOf({kind, gift.typeId, tier.amount})});
        link.rewardedUpTo = tier.retweets;
    }
    call.storage.save(call.player, link);
}

constexpr Endpoint ENDPOINTS[] = {
    {"registerTwitter.php", registerTwitter},
    {"unregisterTwitter.php", unregisterTwitter},
    {"connectAccountByTwitterId.php", connectAccountByTwitterId, ""},
    {"reportRetweets.php", reportRetweets, "", false},
    {"rewardRetweet.php", rewardRetweet},
};

}

extern const Feature SOCIAL{.endpoints = ENDPOINTS, .load = loadSettings<SocialSettings>};

}
