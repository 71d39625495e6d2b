#pragma once
#include <algorithm>
#include <limits>

namespace common {

// The number without its fraction, clamped to the range of int. Numbers from outside may be extreme:
// calculate with them in double, which holds every int exactly, and come back through this.
constexpr int saturate(double value) {
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

constexpr int saturatedSum(int a, int b) { return saturate(static_cast<double>(a) + b); }
constexpr int saturatedDifference(int a, int b) { return saturate(static_cast<double>(a) - b); }

}
