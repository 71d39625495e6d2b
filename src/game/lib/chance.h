#pragma once
#include <cstddef>

// What is left to chance; --seed fixes it.
namespace game::chance {

float between(float from, float to);
int between(int from, int to); // both included
bool comes(float share);       // in so many cases of one
float side();                  // -1 or 1

// Null for an empty list.
template <class List> auto* oneOf(List& list) {
    return list.empty() ? nullptr
                        : &list[static_cast<std::size_t>(between(0, static_cast<int>(list.size()) - 1))];
}

}
