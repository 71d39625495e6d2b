// Reports of errors that players met.
#include "common/Log.h"
#include "common/Url.h"
#include "server/Call.h"

namespace server {
namespace {

using namespace common;

// 16384 bytes, counted after decoding.
constexpr std::size_t LONGEST = 16 << 10;
constexpr int A_DAY = 100;

/// Puts stars over whatever stands behind a word for a secret.
std::string masked(std::string text) {
    for (const std::string_view word : {"key", "Key", "token", "Token", "secret", "Secret"}) {
        for (auto at = text.find(word); at != std::string::npos; at = text.find(word, at)) {
            // Going on behind the word lets the search end, also where nothing is replaced.
            at += word.size();
            const auto value = text.find_first_not_of("\"'= :", at);
            // Without a separator the word is part of a longer one: "keyboard" stays, while
            // "key=ab12&n=1" becomes "key=***&n=1".
            if (value == at || value == std::string::npos) continue;
            const auto end = std::min(text.find_first_of("\"'& ,\n", value), text.size());
            text.replace(value, end - value, "***");
        }
    }
    return text;
}

void report(Call& call) {
    // The counter's name holds the day but no player, so all players share one allowance a day.
    const std::string day = "reports of " + dateText(call.now()).substr(0, 10);
    if (call.storage.nextId(day) > A_DAY) return;
    // Decoded before it is cut, since escapes take more room than the characters they stand for.
    const std::string what = urlDecode(call.text("err")).substr(0, LONGEST);
    log("server: a game of player " + call.id("userId").text().substr(0, 20) + " reports: " + masked(what));
}

constexpr Endpoint ENDPOINTS[] = {{"procedure/report.php", report, "", false}};

}

// Gives the constant external linkage, which a const at namespace level lacks by itself.
extern const Feature REPORTS;
const Feature REPORTS{ENDPOINTS};

}
