#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

namespace halcyon {

/// Without its fraction, and no further than an int goes. What is no number gives 0.
inline int ClampToInt(double number) {
    using Limits = std::numeric_limits<int>;
    return std::isnan(number) ? 0 : int(std::clamp<double>(number, Limits::min(), Limits::max()));
}

}  // namespace halcyon
