#pragma once
#include "server/Call.h"

namespace server {

enum class AccountState { TUTORIAL, OK, UNREGISTER, BLOCK };
inline constexpr std::string_view ACCOUNT_STATES[] = {"tutorial", "ok", "unregister", "block"};
constexpr std::span<const std::string_view> namesOf(AccountState) { return ACCOUNT_STATES; }

// What lets a player in. Keys are kept only as digests.
struct AccountRecord {
    std::string secretKey;
    std::string loginKey, previousLoginKey;
    int passLogin = 0; // seconds since the last login
    AccountState state = AccountState::TUTORIAL;
    int remainState = 0; // seconds until the removal, or until the block ends; 0: no end
    bool pushOn = true;  // word of wolves; the player's device only tells of changes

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

// Whose login key it is; refuses one that is not, or no longer, good.
Id ownerOf(const std::string& loginKey, Storage& storage);

// A name of so many letters, without control characters and bad words.
bool isAvailableName(std::string_view name, std::size_t letters, const ServerSettings& settings);

}
