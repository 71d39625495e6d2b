#pragma once
#include <algorithm>
#include <string_view>

namespace common {

// In UTF-8 a letter is one byte that begins it, and up to three that continue it.
constexpr bool beginsLetter(char byte) { return (static_cast<unsigned char>(byte) & 0xc0) != 0x80; }

inline std::size_t countLetters(std::string_view text) {
    return static_cast<std::size_t>(std::ranges::count_if(text, beginsLetter));
}

// The longest name of a player or a pet, in letters. A free renaming of a pet allows more.
inline constexpr std::size_t LONGEST_NAME = 10, LONGEST_FREE_NAME = 12;

}
