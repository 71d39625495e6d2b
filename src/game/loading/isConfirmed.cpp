#include "game/loading/isConfirmed.h"

#include "common/Json.h"
#include "game/lib/ServerConnection.h"
#include "lanholm/network/Http.h"

#include <nlohmann/json.hpp>

namespace game {

bool isConfirmed(Game& game, const Lanholm::HttpAnswer& http, const char* member, std::string_view json) {
    if (http.status != ServerConnection::OK) return false;
    if (!game.use<ServerConnection>().decodeJson(http.body).ok()) return false;
    return common::parseJson(http.body)[member] == common::parseJson(json);
}

}
