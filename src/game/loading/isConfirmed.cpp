/*
 * Turns an HTTP answer into a yes or no: the status must be OK, the body a JSON object, and two of
 * its members must match.
 */
#include "game/loading/isConfirmed.h"

#include "common/Json.h"
#include "game/lib/ErrorHook.h"
#include "game/lib/ServerConnection.h"
#include "lanholm/network/Http.h"

#include <nlohmann/json.hpp>

namespace game {

bool isConfirmed(Game& game, const Lanholm::HttpAnswer& http, const char* member, std::string_view json) {
    if (http.status != ServerConnection::OK) return false;
    auto answer = common::parseJson(http.body);
    // No message box: the caller goes on, or restarts, by itself.
    if (answer.is_discarded()) game.use<ErrorHook>().report("an answer is no JSON: " + http.body);
    // The is_object() test also stops an unreadable body here. An absent member reads as null and
    // so equals only null.
    return answer.is_object() && answer["state"] == "ok" && answer[member] == common::parseJson(json);
}

}
