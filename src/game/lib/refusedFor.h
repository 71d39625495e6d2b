#pragma once
#include "game/lib/Answer.h"

namespace game {

// Whether these words stand anywhere in the server's refusal. It may say more: "not enough money for 3
// slots".
inline bool refusedFor(const Answer& answer, std::string_view words) {
    return answer.error().find(words) != std::string::npos;
}

}
