#pragma once
#include <string_view>

namespace Lanholm {
struct HttpAnswer;
}

namespace game {

class Game;

// Whether a plain request was answered "ok" with a member of exactly this JSON value: where a wrong yes would
// choose the test servers or skip a patch, the text "1" is not the number 1. A body that is no JSON is
// reported.
bool isConfirmed(Game& game, const Lanholm::HttpAnswer& http, const char* member, std::string_view json);

}
