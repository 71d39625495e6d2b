#pragma once
#include <cstddef>

// Random numbers; --seed makes them reproducible.
namespace game::chance {

float between(float from, float to);
int between(int from, int to); // inclusive
bool roll(float probability);  // true with this probability, 0 to 1
float side();                  // -1 or 1

// Null for an empty list.
template <class List> auto* oneOf(List& list) {
    return list.empty() ? nullptr
                        : &list[static_cast<std::size_t>(between(0, static_cast<int>(list.size()) - 1))];
}

}
