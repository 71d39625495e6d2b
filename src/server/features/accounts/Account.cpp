/*
 * Decides who may play and which names are allowed. Login and secret keys are compared as digests,
 * so a plain key exists only in the request that brings or creates it. passTime moves the time
 * limits on; isRemoved, checkMayPlay and ownerOf then read what it left in the record.
 */
#include "server/features/accounts/Account.h"

#include "common/Digest.h"
#include "common/letters.h"

namespace server {
namespace {

// Seconds; requests in flight during a new login of the same game stay valid.
constexpr int OLD_KEY_LASTS = 30;
constexpr std::size_t LONGEST_LETTER = 4; // bytes

}

void passTime(AccountRecord& account, int seconds) {
    account.passLogin += seconds;
    // Must come before the subtraction: a block with 0 left has no end, and would otherwise be
    // lifted below.
    if (account.remainState == 0) return;
    account.remainState = std::max(account.remainState - seconds, 0);
    // Only a block turns back to OK. An account in UNREGISTER keeps its state with 0 left, which
    // isRemoved takes as final.
    if (account.remainState == 0 && account.state == AccountState::BLOCK) account.state = AccountState::OK;
}

bool isRemoved(const AccountRecord& account) {
    return account.state == AccountState::UNREGISTER && account.remainState == 0;
}

void checkMayPlay(Call& call, const AccountRecord& account) {
    if (isRemoved(account)) throw Refusal{common::USER_NOT_REGISTERED};
    if (account.state != AccountState::BLOCK) return;
    // The refusal is thrown, so the remaining time is left in a callback that writes it to the
    // refusal's answer.
    call.ifRefused.emplace_back([rest = account.remainState](Call& news) {
        AnswerBuilder user;
        user.set("remainingBlockEnd", rest);
        news.answer.set("user", user);
    });
    throw Refusal{common::BLOCK_USER};
}

std::string renewSecretKey(AccountRecord& account) {
    const std::string secretKey = common::randomToken();
    account.secretKey = common::sha256(secretKey);
    return secretKey;
}

Id ownerOf(Call& call, const std::string& loginKey) {
    // A key begins with the number of its owner.
    const Id owner = loginKey.substr(0, loginKey.find('k'));
    const auto account = call.storage.find<AccountRecord>(owner);
    if (!account) throw Refusal{common::INVALID_LOGIN_KEY};
    const std::string digest = common::sha256(loginKey);
    // After a login the replaced key works up to and including second 30; at 31 it is refused.
    const bool isOld = digest == account->previousLoginKey && account->passLogin <= OLD_KEY_LASTS;
    if (digest != account->loginKey && !isOld) throw Refusal{common::INVALID_LOGIN_KEY};
    checkMayPlay(call, *account);
    return owner;
}

std::string asFarmAddress(std::string word) {
    for (char& letter : word)
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    return word;
}

// Whether a text has nothing but spaces, plain ones or those that a Japanese keyboard types.
static bool isBlank(std::string_view text) {
    // Strips one leading space per call, so a mix of both kinds is blank too.
    for (const std::string_view space : {" ", "\u3000"})
        if (text.starts_with(space)) return isBlank(text.substr(space.size()));
    return text.empty();
}

bool isAvailableName(const Call& call, std::string_view name, std::size_t letters) {
    const auto isControl = [](unsigned char c) { return c < ' ' || c == 0x7f; };
    const std::size_t length = common::countLetters(name);
    // With 5 letters counted, more than 20 bytes can't be proper text.
    const bool isText = name.size() <= LONGEST_LETTER * length && std::ranges::none_of(name, isControl);
    if (length > letters || !isText || isBlank(name)) return false;
    return std::ranges::none_of(call.settings<NameSettings>().refusedNames,
                                [&](const auto& word) { return name.find(word) != std::string_view::npos; });
}

}
