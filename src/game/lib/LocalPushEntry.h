#pragma once
#include <string>

namespace game {

// A reminder for the time when the game is in the background.
struct LocalPushEntry {
    int seconds = 0; // from now
    std::string message;
    std::string type; // of one type, only the first in a while is shown
};

}
