#pragma once
#include "server/core/Call.h"

namespace server {

enum class AccountState { TUTORIAL, OK, UNREGISTER, BLOCK };
inline constexpr std::string_view ACCOUNT_STATES[] = {"tutorial", "ok", "unregister", "block"};
constexpr std::span<const std::string_view> namesOf(AccountState) { return ACCOUNT_STATES; }

// A player's credentials and account state. Keys are stored only as digests.
struct AccountRecord {
    std::string secretKey;
    std::string loginKey, previousLoginKey;
    int passLogin = 0; // seconds since the last login
    AccountState state = AccountState::TUTORIAL;
    int remainState = 0; // seconds until the removal, or until the block ends; a block with 0 has no end
    bool pushOn = true;  // push messages about wolves, until the player switches them off

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::secretKey>("secretKey"),
        member<&R::loginKey>("loginKey"),
        member<&R::previousLoginKey>("previousLoginKey"),
        member<&R::passLogin>("passLogin"),
        member<&R::state>("state"),
        member<&R::remainState>("remainState"),
        member<&R::pushOn>("pushOn"),
    };
};

void passTime(AccountRecord& account, int seconds);

template <> struct Shelf<AccountRecord> {
    static constexpr std::string_view KIND = "account";
    static Id key(const AccountRecord&) { return {}; }
};

struct NameSettings {
    static constexpr const char* FILE = "names.json";

    std::vector<std::string> refusedNames; // words that no name may contain

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::refusedNames>("refusedNames"),
    };
};

// The counter that holds the id of whoever logged in last.
inline constexpr std::string_view LAST_PLAYER = "last player";

// Whether an account is removed for good: the time in which its owner could change their mind is over.
bool isRemoved(const AccountRecord& account);
// Refuses an account that is removed or blocked; a block says how long it lasts.
void checkMayPlay(Call& call, const AccountRecord& account);

// Gives the account a new secret key and returns it.
std::string renewSecretKey(AccountRecord& account);

// The owner of a login key; refuses a key that is unknown or has expired, and an owner who may not play.
Id ownerOf(Call& call, const std::string& loginKey);

// Farm addresses are in small letters: "Koharu" leads to the same farm as "koharu".
std::string asFarmAddress(std::string word);

// Whether a name isn't blank, has at most so many letters, no control characters and no refused words.
bool isAvailableName(const Call& call, std::string_view name, std::size_t letters);

}
