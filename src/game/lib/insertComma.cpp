/*
 * Inserts commas from the right, so the places still to come don't shift.
 */
#include "game/lib/insertComma.h"

namespace game {

std::string insertComma(int64_t number) {
    std::string text = std::to_string(number);
    // Skips the minus sign: -123456 gets a comma at place 4 and stops at 1, giving -123,456.
    const int first = number < 0 ? 1 : 0;
    for (int place = static_cast<int>(text.size()) - 3; place > first; place -= 3) text.insert(place, ",");
    return text;
}

}
