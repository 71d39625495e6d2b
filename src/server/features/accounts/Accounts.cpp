// Accounts: creation, login and profile.
#include "common/Digest.h"
#include "common/letters.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/model/Farm.h"
#include "server/model/Plan.h"
#include "server/model/Presence.h"
#include "server/model/Retired.h"

#include <istream>
#include <tuple>

namespace server {
namespace {

using namespace common;

struct ServerTime {
    std::int64_t timestamp = 0;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::timestamp>("timestamp")};
};

// Creates a user and an account that is still in the tutorial. The secret key is answered here in
// plain form; the account keeps its digest, so the key can't be read from storage later.
void generateGuestID(Call& call) {
    const Id userId = call.storage.nextId("user", LAST_SIMULATED);
    AccountRecord account;
    const std::string secretKey = renewSecretKey(account);

    UserRecord user = call.world.content.firstFarm.user;
    user.userId = userId;
    user.farmId = FARM_ID;
    call.storage.save(userId, user);
    // The exchange empties the slot, so a prepared plan serves just one new account.
    if (const auto plan = std::exchange(call.world.nextPlan, {})) {
        // applyPlan is given no user id, so the new user has to be the call's player first.
        call.setPlayer(userId);
        applyPlan(call, *plan);
        // A planned account skips the tutorial, so initializeUser won't lay a first farm over the
        // plan.
        account.state = AccountState::OK;
    }
    call.storage.save(userId, account);

    call.answer.set("guestUserID", userId);
    call.answer.set("key", secretKey);
}

// An unknown player and a wrong key get the same refusal. The result is a copy: whoever changes it
// has to save it.
AccountRecord checkSecretKey(Call& call) {
    const auto account = call.storage.find<AccountRecord>(call.player);
    if (!account || account->secretKey != sha256(call.text("secretKey"))) throw Refusal{USER_NOT_REGISTERED};
    return *account;
}

// Changes the record but doesn't save it; getOwnerData does. For player 12 the key reads "12k" and
// then the random token, and ownerOf takes what stands before the first "k" as the owner.
std::string renewLoginKey(Call& call, AccountRecord& account) {
    const std::string key = call.player.text() + "k" + randomToken();
    // Has to be worked out before loginKey is overwritten. If the request brings the key of the
    // last login, the same game is logging in again, and that key stays valid for a short while;
    // another device's key doesn't.
    const bool isSameGame = sha256(call.text("loginKey")) == account.loginKey;
    account.previousLoginKey = isSameGame ? account.loginKey : "";
    account.loginKey = sha256(key);
    account.passLogin = 0;
    return key;
}

// An empty greeting becomes that of a new farm, which games show in its place anyway.
const std::string& greetingOr(Call& call, const std::string& text) {
    return text.empty() ? call.world.content.firstFarm.user.state : text;
}

// Name and picture arrive encrypted. One that can't be decrypted or isn't acceptable is passed
// over without a refusal, so a bad profile never stops a login.
void takeProfile(Call& call, UserRecord& user) {
    const auto name = call.world.fieldCipher.decrypt(call.text("name"));
    const auto picture = call.world.fieldCipher.decrypt(call.text("thumbnailURL"));
    // This tuple holds copies, not references, so the comparison at the end sees the old values
    // and saves only a real change.
    const auto before = std::tuple(user.name, user.thumbnailURL, user.state);
    if (name && isAvailableName(call, *name, LONGEST_NAME)) user.name = *name;
    if (picture && picture->size() <= 500) user.thumbnailURL = *picture;
    user.state = greetingOr(call, user.state);
    if (std::tuple(user.name, user.thumbnailURL, user.state) != before) call.storage.save(call.player, user);
}

// The farm of a removed account can't be visited any more, so no sheep may stay there.
void fetchFromRemovedFarms(Call& call) {
    for (PetRecord& pet : call.storage.all<PetRecord>(call.player)) {
        const auto host = call.storage.find<AccountRecord>(pet.currentUserId);
        // Skips sheep that are at home, and hosts that have no account record or aren't removed
        // yet.
        if (pet.currentUserId == call.player || !host || !isRemoved(*host)) continue;
        sendHome(pet);
        // A sheep that was eating there can't go on with its meal at home.
        if (pet.state == PetState::EAT) pet.state = PetState::IDLE;
        call.storage.save(call.player, pet);
    }
}

// The order matters: retired kinds, overdue changes and stranded sheep are dealt with first, so
// that the lists below, and those that the other features add, show the result.
void addLists(Call& call) {
    replaceRetiredKinds(call);
    settleFarm(call, call.player);
    fetchFromRemovedFarms(call);
    call.answer.set("farmList", call.storage.all<FarmRecord>(call.player));
    call.answer.set("updatedFarms", call.storage.all<FarmRecord>(call.player));
    call.answer.set("serverTime", ServerTime{call.now()});
    for (const Feature* feature : features())
        if (feature->addToLogin) feature->addToLogin(call);
}

// The login. The secret key proves who the player is, and a new login key is answered. Blocked
// players get this far too, so that the answer can tell them their state and the time left.
void getOwnerData(Call& call) {
    AccountRecord account = checkSecretKey(call);
    call.answer.set("loginKey", renewLoginKey(call, account));
    call.storage.save(call.player, account);
    call.storage.setCounter(LAST_PLAYER, call.player.number());

    UserRecord user = call.user(call.player);
    takeProfile(call, user);

    // Both times are set after takeProfile, whose save would otherwise store them with the user;
    // they are meant for this answer.
    if (account.state == AccountState::UNREGISTER) user.remainRemoveTime = account.remainState;
    if (account.state == AccountState::BLOCK) user.remainingBlockEnd = account.remainState;
    call.answer.set("state", account.state);
    call.answer.set("user", call.encrypted(user));
    // In the tutorial there is no farm to list yet; accounts that are blocked or being removed get
    // only their state and user.
    if (account.state == AccountState::OK) addLists(call);
}

// The end of the tutorial: the first farm, and the first lamb with the name that the player gave it.
void initializeUser(Call& call) {
    auto account = call.storage.find<AccountRecord>(call.player);
    // A repeated request finds the state already changed, so it builds no second farm and just
    // answers the user.
    if (account->state == AccountState::TUTORIAL) {
        FarmPlan plan = call.world.content.firstFarm;
        // The template's user gives way to the player's own record, which has the id from
        // generateGuestID.
        plan.user = call.user(call.player);
        const std::string name = call.text("petName");
        // Refused before anything is built or saved, so the account stays in the tutorial and the
        // player can try another name.
        if (!isAvailableName(call, name, LONGEST_NAME))
            throw Refusal{ARGUMENT, "the lamb's name isn't allowed"};
        for (PetRecord& pet : plan.pets) pet.name = name;
        startFarm(call, plan);
        account->state = AccountState::OK;
        call.storage.save(call.player, *account);
    }
    call.answer.set("user", call.encrypted(call.user(call.player)));
}

void checkPetName(Call& call) {
    call.answer.set("isAvailableName", isAvailableName(call, call.text("petName"), LONGEST_NAME));
}

void cancleUnregisterUser(Call& call) {
    auto account = call.storage.find<AccountRecord>(call.player);
    // Without this check the request would also lift a block or end the tutorial.
    if (account->state != AccountState::UNREGISTER) return;
    account->state = AccountState::OK;
    account->remainState = 0;
    call.storage.save(call.player, *account);
}

void updateExternalId(Call& call) {
    const std::string word = asFarmAddress(call.text("externalId"));
    // The parameter is unsigned because std::isalnum is undefined for negative values, which bytes
    // beyond ASCII can have as plain char.
    const auto isPlain = [](unsigned char c) { return std::isalnum(c); };
    if (word.size() > 20 || !std::ranges::all_of(word, isPlain)) throw Refusal{INVALID_EXTERNAL_ID};
    // Finding the player's own record is no conflict, so sending the same address again succeeds.
    for (const UserRecord& other : call.storage.marked<UserRecord>(word))
        if (other.userId != call.player) throw Refusal{ALREADY_EXIST};
    UserRecord user = call.user(call.player);
    user.externalId = word;
    call.save(user);
}

void updateStatement(Call& call) {
    const std::string state = call.text("state");
    // An empty text is let through, though isAvailableName refuses blank ones: it asks for the
    // default greeting. A text that isn't available leaves the old greeting, and the answer says
    // so.
    const bool isAvailable = state.empty() || isAvailableName(call, state, 30);
    UserRecord user = call.user(call.player);
    if (isAvailable) user.state = greetingOr(call, state);
    call.save(user);
    call.answer.set("isAvailableName", isAvailable);
}

void updateUserOption(Call& call) {
    auto account = call.storage.find<AccountRecord>(call.player);
    // Any value other than "1" switches the messages off.
    account->pushOn = call.text("pushOn") == "1";
    call.storage.save(call.player, *account);
    call.answer.set("user", call.encrypted(call.user(call.player)));
}

// Reads a state and, after it, an optional number of seconds. Returns false for a player without
// an account or a word it doesn't know, and then saves nothing.
bool setAccount(Call& call, std::istream& words) {
    auto account = call.storage.find<AccountRecord>(call.player);
    std::string state;
    words >> state >> std::ws;
    if (!account) return false;
    const auto found = std::ranges::find(ACCOUNT_STATES, state);
    if (found != std::end(ACCOUNT_STATES)) {
        // The position of the word is the enum's value, so ACCOUNT_STATES must keep the order of
        // AccountState: "block" is at 3, which is BLOCK.
        account->state = static_cast<AccountState>(found - std::begin(ACCOUNT_STATES));
        account->remainState = 0;
        // The std::ws above has skipped trailing spaces, so eof() tells whether a number follows.
        // Without one 0 stays: a block without end, or an account that counts as removed.
        if (!words.eof()) words >> account->remainState;
    } else if (state == "elsewhere") { // as if another device had logged in
        account->loginKey = account->previousLoginKey = "";
    } else if (state == "tester") {
        call.world.testers.push_back(call.player);
    } else {
        return false;
    }
    call.storage.save(call.player, *account);
    return true;
}

constexpr Command COMMANDS[] = {{"account", setAccount}};

constexpr Endpoint ENDPOINTS[] = {
    {"generateGuestID.php", generateGuestID, "", false},
    {.name = "getOwnerData.php", .run = getOwnerData, .needsLoginKey = false, .servesBlocked = true},
    {"initializeUser.php", initializeUser},
    {"checkPetName.php", checkPetName},
    {"cancleUnregisterUser.php", cancleUnregisterUser, "userId", false},
    {"updateExternalId.php", updateExternalId},
    {"updateStatement.php", updateStatement},
    {"updateUserOption.php", updateUserOption},
};

}

extern const Feature ACCOUNTS{
    .endpoints = ENDPOINTS, .load = loadSettings<NameSettings>, .commands = COMMANDS};

}
