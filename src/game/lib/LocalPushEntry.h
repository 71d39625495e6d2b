#pragma once
#include <string>

namespace game {

// A local notification, shown while the game is in the background.
struct LocalPushEntry {
    int seconds = 0; // from now
    std::string message;
    std::string type; // notifications of one type close in time are shown only once
};

}
