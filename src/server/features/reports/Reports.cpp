// Error reports from the game.
#include "common/Log.h"
#include "common/Url.h"
#include "server/core/Feature.h"

namespace server {
namespace {

using namespace common;

constexpr std::size_t LONGEST = 16 << 10;
constexpr int MOST_PER_DAY = 100;

void report(Call& call) {
    const std::string day = "reports of " + dateText(call.now()).substr(0, 10);
    if (call.storage.nextId(day) > MOST_PER_DAY) return;
    const std::string what = urlDecode(call.text("err")).substr(0, LONGEST);
    log(inOneLine("server: a game of player " + call.text("userId").substr(0, 20) +
                  " reports: " + withoutSecrets(what)));
}

constexpr Endpoint ENDPOINTS[] = {{"procedure/report.php", report, "", false}};

}

extern const Feature REPORTS{.endpoints = ENDPOINTS};

}
