#pragma once
#include <string_view>

namespace Lanholm {
struct HttpAnswer;
}

namespace game {

class Game;

// Whether an unencrypted request was answered "ok", with a member of exactly this JSON value. The text "1"
// doesn't count as the number 1: a wrong yes would choose the test servers or skip a patch. A body that is no
// JSON is reported.
bool isConfirmed(Game& game, const Lanholm::HttpAnswer& http, const char* member, std::string_view json);

}
