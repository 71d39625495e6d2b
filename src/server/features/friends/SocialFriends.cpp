// Friend requests, their answers, and whom the server recommends.
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/model/Farm.h"
#include "server/model/Friendship.h"
#include "server/model/Outbox.h"
#include "server/model/Plan.h"

#include <nlohmann/json.hpp>

namespace server {
namespace {

using namespace common;

// mostFriends sets two limits: how many friends a player may have, and how many requests may wait
// for one.
struct FriendSettings {
    static constexpr const char* FILE = "friends.json";

    // The zeros stand only until friends.json is loaded. With requestsPerDay at 0, even the first
    // request of a day would be refused, as 1 > 0.
    int requestsPerDay = 0, mostFriends = 0, mostRecommended = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::requestsPerDay>("requestsPerDay"),
        member<&R::mostFriends>("mostFriends"),
        member<&R::mostRecommended>("mostRecommended"),
    };
};

// The day is stored beside the count and tells whether the count still holds, so nothing has to
// reset it when a new day begins.
struct RequestsOfDay {
    std::string day;
    int num = 0;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::day>("day"), member<&R::num>("num")};
};

}

template <> struct Shelf<RequestsOfDay> {
    static constexpr std::string_view KIND = "friendRequestsOfDay";
    // The key is the same whatever the record holds, so each player has one such record, and
    // saving replaces that of an earlier day.
    static Id key(const RequestsOfDay&) { return {}; }
};

namespace {

// Used for requests and for recommendations alike, so nobody is recommended who would then be
// refused as closed. A user without an account record counts as open; only an account marked as
// removed shuts them out.
bool isOpenToFriends(Call& call, const UserRecord& user) {
    const auto account = call.storage.find<AccountRecord>(user.userId);
    return user.tutorialDone && user.socialFriendOn && !(account && isRemoved(*account));
}

// The neighbours may have any number of friends, as they are there for all players.
void checkRoomForFriend(Call& call, const Id& other) {
    // Asks whether there is room for one more: with mostFriends = 50, a player with 49 friends
    // passes and one with 50 is full. Both sides are tested, as a friendship takes a place on
    // each.
    const auto isFull = [&](const Id& userId) {
        return !isSimulated(call, userId) &&
               std::ssize(friendsOf(call, userId)) >= call.settings<FriendSettings>().mostFriends;
    };
    if (isFull(call.player)) throw Refusal{MY_FRIEND_NUM_IS_MAXIMUM};
    if (isFull(other)) throw Refusal{TARGET_FRIEND_NUM_IS_MAXIMUM};
}

// Limits the requests that wait for a player: anybody can send one, and every login lists them all.
void checkRoomForRequest(Call& call, const Id& other) {
    const auto links = call.storage.all<FriendLink>(other);
    // Counted on the receiver's side, where a waiting request is REQUEST_RECV; friends and
    // requests they sent themselves don't count. With a limit of 50, the 50th waiting request
    // still gets in.
    if (std::ranges::count(links, FriendState::REQUEST_RECV, &FriendLink::state) >=
        call.settings<FriendSettings>().mostFriends)
        throw Refusal{TARGET_FRIEND_NUM_IS_MAXIMUM};
}

void countRequest(Call& call) {
    if (isSimulated(call, call.player)) return;
    const std::string today = dayText(call.now());
    auto sent = call.storage.find<RequestsOfDay>(call.player).value_or(RequestsOfDay());
    // A count from another day is dropped, so the first request of a day starts from 0.
    if (sent.day != today) sent = {today, 0};
    // Counts first and compares then. With requestsPerDay = 20, the 20th request passes, as 20 >
    // 20 is false; the 21st throws before the save, so the stored count stays at 20.
    if (++sent.num > call.settings<FriendSettings>().requestsPerDay) throw Refusal{TOO_MANY_FRIEND_REQUESTS};
    call.storage.save(call.player, sent);
}

// A sheep must not be left on a farm that is no friend's.
void endLink(Call& call, const Id& other) {
    // Whether a pet of owner stands on the farm of host. Both directions are asked below, since
    // either player may have sent a sheep.
    const auto hasPetWith = [&](const Id& owner, const Id& host) {
        return std::ranges::count(petsOn(call, host), owner, &PetRecord::userId) > 0;
    };
    // The pets matter only between friends, so turning down a request isn't held up by them.
    if (areFriends(call, call.player, other) &&
        (hasPetWith(call.player, other) || hasPetWith(other, call.player)))
        throw Refusal{PET_IS_VISITING};
    setFriendState(call, call.player, other, FriendState::NONE);
}

// The other player of a command. A refusal tells how they stand to the sender.
Id requestedOther(Call& call) {
    const Id other = call.id("friendId");
    // Registered before any check, so that later refusals carry the news too. The id is captured
    // by value, because the callback outlives this function.
    call.ifRefused.emplace_back([=](Call& news) { addCurrent(news, FriendLink{news.player, other}); });
    return other;
}

// The other player of a command, who must be linked with the sender in this way.
Id linked(Call& call, FriendState expected) {
    const Id other = requestedOther(call);
    const FriendState state = friendState(call, call.player, other);
    // No link at all gets an error that fits the command: removing a friend who has already left
    // gives NO_LONGER_FRIENDS, answering a withdrawn request USER_SOCIAL_FRIEND_NOT_FOUND. A link
    // in another state is reported as unexpected.
    if (state == FriendState::NONE)
        throw Refusal{expected == FriendState::ACCEPT ? NO_LONGER_FRIENDS : USER_SOCIAL_FRIEND_NOT_FOUND};
    if (state != expected) throw Refusal{UNEXPECTED_USER_SOCIAL_FRIEND_STATE};
    return other;
}

void acceptSocialFriend(Call& call) {
    const Id other = linked(call, FriendState::REQUEST_RECV);
    // Checked again here, because either list may have filled up while the request was waiting.
    checkRoomForFriend(call, other);
    setFriendState(call, call.player, other, FriendState::ACCEPT);
}

void requestSocialFriend(Call& call) {
    const auto other = call.storage.find<UserRecord>(requestedOther(call));
    if (!other || other->userId == call.player || !isOpenToFriends(call, *other))
        throw Refusal{TARGET_SOCIAL_FRIEND_NOT_FOUND};
    const FriendState state = friendState(call, call.player, other->userId);
    // Returns before countRequest, so agreeing to a request that is already waiting uses up
    // nothing of the day's allowance.
    if (state == FriendState::REQUEST_RECV) return acceptSocialFriend(call); // both have asked
    if (state != FriendState::NONE || !call.user(call.player).socialFriendOn)
        throw Refusal{UNEXPECTED_USER_SOCIAL_FRIEND_STATE};
    call.ifRefused.clear(); // after a refusal at a limit, the other player stays recommended
    checkRoomForFriend(call, other->userId);
    checkRoomForRequest(call, other->userId);
    // The last check, so that a request refused for want of room isn't counted.
    countRequest(call);
    setFriendState(call, call.player, other->userId, FriendState::REQUEST_SEND);
}

void rejectSocialFriend(Call& call) { endLink(call, linked(call, FriendState::REQUEST_RECV)); }
void removeSocialFriend(Call& call) { endLink(call, linked(call, FriendState::ACCEPT)); }

// The strangers who are nearest in level, people before the simulated neighbours. The player's links come
// along, so that the window is up to date.
void getRecmSocialFriendList(Call& call) {
    // Puts the list in first, so that the answer has one even if nothing is added below.
    call.answer.setEmpty("updatedSocialFriends");
    const auto links = call.storage.all<FriendLink>(call.player);
    for (const FriendLink& link : links) addToAnswer(call, link);

    const int level = call.user(call.player).level, most = call.settings<FriendSettings>().mostRecommended;
    // Spare rows for what the filter drops or the order puts last: the linked players, the
    // simulated neighbours and the player. With 3 links, 10 neighbours and most = 5, this asks for
    // 5 + 14 = 19 rows. Otherwise neighbours of the same level could crowd out the people.
    const auto passedOver = links.size() + call.world.content.neighbours.size() + 1;
    auto strangers = call.storage.near<UserRecord>(level, most + static_cast<int>(passedOver));
    // A link in any state rules a user out, so someone whose request is still waiting isn't
    // recommended as well.
    std::erase_if(strangers, [&](const UserRecord& user) {
        return user.userId == call.player || std::ranges::count(links, user.userId, &FriendLink::friendId) ||
               !isOpenToFriends(call, user);
    });
    // false sorts before true, so people come first and the distance in level decides within each
    // group. For a player of level 10, a person of level 14 (false, 4) comes before a neighbour of
    // level 10 (true, 0).
    std::ranges::stable_sort(strangers, {}, [&](const UserRecord& user) {
        return std::pair(isSimulated(call, user.userId), std::abs(user.level - level));
    });
    if (std::ssize(strangers) > most) strangers.resize(static_cast<std::size_t>(most));
    // These links are made up for the answer and don't pass through setFriendState. So the two
    // still count as unlinked, which requestSocialFriend demands of a new request.
    for (const UserRecord& user : strangers)
        addToAnswer(call, FriendLink{call.player, user.userId, FriendState::RECOMMEND, call.now()});
}

void updateSocialFriendOn(Call& call) {
    UserRecord user = call.user(call.player);
    user.socialFriendOn = call.number("socialFriendOn") != 0;
    call.save(user);
    call.answer.set("removeSocialFriendAll", !user.socialFriendOn);
    if (user.socialFriendOn) return;
    // Ends friendships and requests in both directions. endLink refuses while a sheep is visiting,
    // so a single such friend is enough to refuse the command.
    for (const FriendLink& link : call.storage.all<FriendLink>(call.player)) endLink(call, link.friendId);
}

void addToLogin(Call& call) {
    call.answer.setEmpty("updatedSocialFriends");
    for (const FriendLink& link : call.storage.all<FriendLink>(call.player)) addToAnswer(call, link);
}

// "others": [{"link": "accept", "level": 12}, {"userId": 1001, "link": "request_recv"}]: each is a plan of
// its own for the players 501, 502 .., and how the new player stands to them. One who exists is only linked.
struct OtherPlayers {
    // Kept as raw JSON, since apart from "userId" and "link" the keys belong to the plans of other
    // features.
    std::vector<JsonText> others;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::others>("others")};
};

void createPlayer(World& world, const Id& userId, const std::string& plan) {
    // A call of its own that acts as the new player. The plan applied at the end must change their
    // farm, not that of the player whose plan names them.
    Call call(world, {});
    call.setPlayer(userId);
    UserRecord user = world.content.firstFarm.user;
    user.userId = userId;
    user.farmId = FARM_ID;
    user.name = "ともだち" + userId.text();
    call.storage.save(userId, user);
    AccountRecord account;
    account.state = AccountState::OK;
    call.storage.save(userId, account);
    noteSeen(call, userId, call.now());
    // Comes last, so that the parts of the plan find the user and the account already stored.
    applyPlan(call, readPlan(plan));
}

void addOthers(Call& call, const OtherPlayers& planned) {
    std::int64_t nextId = 501;
    for (const JsonText& text : planned.others) {
        auto plan = nlohmann::json::parse(text.text);
        // nextId advances for every entry, even one that brings its own id. In the example above
        // the first gets 501 and the second 1001, and a third would get 503.
        const Id userId = plan.value("userId", nextId++);
        const std::string link = plan.value("link", "none");
        const auto state = read<FriendState>(link);
        // A word that isn't a state reads as NONE, so NONE is accepted only where "none" was
        // written or the link left out. Otherwise a typing error would pass as "no link".
        if (state == FriendState::RECOMMEND || (state == FriendState::NONE && link != "none"))
            throw std::invalid_argument("plan: " + link + " is no link");
        // Both keys are meant for this function alone; what remains is handed on as the new
        // player's own plan.
        plan.erase("userId");
        plan.erase("link");
        if (!call.storage.find<UserRecord>(userId)) {
            // Only ids up to LAST_SIMULATED may be created here. A higher one must belong to a
            // player who exists.
            if (userId.number() > LAST_SIMULATED)
                throw std::invalid_argument("plan: there is no player " + userId.text());
            createPlayer(call.world, userId, plan.dump());
        }
        if (state != FriendState::NONE) setFriendState(call, call.player, userId, state);
    }
}

constexpr Endpoint ENDPOINTS[] = {
    {"requestSocialFriend.php", requestSocialFriend},
    {"acceptSocialFriend.php", acceptSocialFriend},
    {"rejectSocialFriend.php", rejectSocialFriend},
    {"removeSocialFriend.php", removeSocialFriend},
    {"getRecmSocialFriendList.php", getRecmSocialFriendList},
    {"updateSocialFriendOn.php", updateSocialFriendOn},
};

}

extern const Feature SOCIAL_FRIENDS{.endpoints = ENDPOINTS,
                                    .load = loadSettings<FriendSettings>,
                                    .addToLogin = addToLogin,
                                    .plan = planPart<OtherPlayers, addOthers>()};

}
