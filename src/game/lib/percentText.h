/*
 * Turns a ratio into percent text, cut to fit a fixed buffer.
 */
#pragma once
#include <cstdio>
#include <string>

namespace game {

// 0.125 is "12.50%".
inline std::string percentText(double ratio) {
    char text[32];
    std::snprintf(text, sizeof text, "%.2f%%", 100 * ratio);
    return text;
}

}
